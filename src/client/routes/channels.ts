/*
 * Turns typed arguments into HTTP requests about channels and their members, as one table of small
 * functions. A call builds its route, with the path tag where ids or names belong in it, and
 * passes that route with a query or body to a helper of the request module. The helper's promise
 * goes straight back to the caller, so a failure is not caught here. The functions keep no state
 * and need no order among themselves. Camel-case arguments are renamed to the snake_case keys of
 * the query on the way.
 */
import { askAbout, get, PER_PAGE_DEFAULT, path, post, put, remove } from "@/client/request";
import type {
  ChannelMemberRecord,
  ChannelNotifyProps,
  ChannelRecord,
  ChannelStatsRecord,
} from "@/model/types/channels";

type ChannelPatch = Partial<ChannelRecord>;

interface ChannelsWithCount {
  channels: ChannelRecord[];
  total_count: number;
}

/**
 * The two ids travel together with the settings because updateChannelNotifyProps reads them for
 * the route and then sends the whole object as the body.
 */
interface ChannelNotifyChange extends ChannelNotifyProps {
  channel_id: string;
  user_id: string;
}

/** The total count is part of the answer only for those who ask for it. */
function getAllChannels(
  page?: number,
  perPage?: number,
  notAssociatedToGroup?: string,
  excludeDefaultChannels?: boolean,
  includeTotalCount?: false,
): Promise<ChannelRecord[]>;
/**
 * With the literal true as fifth argument the promise is typed as an object with channels and
 * total_count. The four arguments before it are compulsory here, since the flag can only be given
 * by position.
 */
function getAllChannels(
  page: number,
  perPage: number,
  notAssociatedToGroup: string,
  excludeDefaultChannels: boolean,
  includeTotalCount: true,
): Promise<ChannelsWithCount>;
/**
 * Callers see the two signatures above, not this one, which returns unknown because the shape
 * depends on the flag. Nothing checks the answer at run time, so the overloads must stay in step
 * with what the server sends. Called without arguments, it asks for page 0 with PER_PAGE_DEFAULT
 * entries, an empty group filter and both flags false.
 */
function getAllChannels(
  page = 0,
  perPage = PER_PAGE_DEFAULT,
  notAssociatedToGroup = "",
  excludeDefaultChannels = false,
  includeTotalCount = false,
): Promise<unknown> {
  return get("/channels", {
    page,
    per_page: perPage,
    not_associated_to_group: notAssociatedToGroup,
    exclude_default_channels: excludeDefaultChannels,
    include_total_count: includeTotalCount,
  });
}

export const channelRoutes = {
  createChannel: (channel: ChannelPatch) => post<ChannelRecord>("/channels", channel),
  createDirectChannel: (userIds: string[]) => post<ChannelRecord>("/channels/direct", userIds),
  createExternalChannel: (userIds: string[]) => post<ChannelRecord>("/channels/external", userIds),
  createGroupChannel: (userIds: string[]) => post<ChannelRecord>("/channels/group", userIds),
  // The id is compulsory while the other fields stay optional, because the route is built from it.
  // The same object is also the body, so the id is sent twice.
  updateChannel: (channel: ChannelPatch & Pick<ChannelRecord, "id">) =>
    put<ChannelRecord>(path`/channels/${channel.id}`, channel),
  // Takes the id apart from the patch, so a caller can pass just the changed fields, for example
  // "c1" and an object with only a new name.
  patchChannel: (channelId: string, patch: ChannelPatch) =>
    put<ChannelRecord>(path`/channels/${channelId}/patch`, patch),
  convertChannelToPrivate: (channelId: string) => post<ChannelRecord>(path`/channels/${channelId}/convert`),
  updateChannelScheme: (channelId: string, schemeId: string) =>
    put(path`/channels/${channelId}/scheme`, { scheme_id: schemeId }),
  deleteChannel: (channelId: string) => remove(path`/channels/${channelId}`),
  putChannelLeave: (channelId: string, userId: string) =>
    put(path`/channels/${channelId}/leave`, { channelId, userId }),

  getChannel: (channelId: string) => get<ChannelRecord>(path`/channels/${channelId}`),
  getChannelByName: (teamId: string, channelName: string, includeDeleted = false) =>
    get<ChannelRecord>(path`/teams/${teamId}/channels/name/${channelName}`, {
      include_deleted: includeDeleted,
    }),
  getChannelByNameAndTeamName: (teamName: string, channelName: string, includeDeleted = false) =>
    get<ChannelRecord>(path`/teams/name/${teamName}/channels/name/${channelName}`, {
      include_deleted: includeDeleted,
    }),
  // The default page is 0, so a caller who walks through the list counts up from there: 0, 1, 2,
  // with the same perPage throughout.
  getChannels: (teamId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<ChannelRecord[]>(path`/teams/${teamId}/channels`, { page, per_page: perPage }),
  getAllChannels,
  getMyChannels: (teamId: string) => get<ChannelRecord[]>(path`/users/me/teams/${teamId}/channels`),
  getChannelStats: (channelId: string) => get<ChannelStatsRecord>(path`/channels/${channelId}/stats`),
  getChannelTimezones: (channelId: string) => get<string[]>(path`/channels/${channelId}/timezones`),
  autocompleteChannels: (teamId: string, name: string) =>
    get<ChannelRecord[]>(path`/teams/${teamId}/channels/autocomplete`, { name }),
  autocompleteChannelsForSearch: (teamId: string, name: string) =>
    get<ChannelRecord[]>(path`/teams/${teamId}/channels/search_autocomplete`, { name }),
  searchChannels: (teamId: string, term: string) =>
    post<ChannelRecord[]>(path`/teams/${teamId}/channels/search`, { term }),
  searchAllChannels: (term: string) => post<ChannelRecord[]>("/channels/search", { term }),
  searchGroupChannels: (term: string) => post<ChannelRecord[]>("/channels/group/search", { term }),

  getMyChannelMember: (channelId: string) =>
    get<ChannelMemberRecord>(path`/channels/${channelId}/members/me`),
  getMyChannelMembers: (teamId: string) =>
    get<ChannelMemberRecord[]>(path`/users/me/teams/${teamId}/channels/members`),
  getChannelMembers: (channelId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<ChannelMemberRecord[]>(path`/channels/${channelId}/members`, { page, per_page: perPage }),
  getChannelMember: (channelId: string, userId: string) =>
    get<ChannelMemberRecord>(path`/channels/${channelId}/members/${userId}`),
  // The ids go to askAbout with the type of a single record, where the get calls name an array
  // type.
  getChannelMembersByIds: (channelId: string, userIds: string[]) =>
    askAbout<ChannelMemberRecord>(path`/channels/${channelId}/members/ids`, userIds),
  // The user comes first here and in removeFromChannel, but the channel comes first in the role
  // calls below. Both are plain strings, so the type checker does not notice a swap.
  addToChannel: (userId: string, channelId: string, postRootId = "") =>
    post<ChannelMemberRecord>(path`/channels/${channelId}/members`, {
      user_id: userId,
      channel_id: channelId,
      post_root_id: postRootId,
    }),
  removeFromChannel: (userId: string, channelId: string) =>
    remove(path`/channels/${channelId}/members/${userId}`),
  updateChannelMemberRoles: (channelId: string, userId: string, roles: string) =>
    put(path`/channels/${channelId}/members/${userId}/roles`, { roles }),
  // Two booleans stand side by side, user before admin. Their order matters at the call, as the
  // compiler accepts them either way round.
  updateChannelMemberSchemeRoles: (
    channelId: string,
    userId: string,
    schemeUser: boolean,
    schemeAdmin: boolean,
  ) =>
    put(path`/channels/${channelId}/members/${userId}/schemeRoles`, {
      scheme_user: schemeUser,
      scheme_admin: schemeAdmin,
    }),
  updateChannelNotifyProps: (change: ChannelNotifyChange) =>
    put(path`/channels/${change.channel_id}/members/${change.user_id}/notify_props`, change),
  // The signal is handed on as the third argument of post, which lets a caller tie the request to
  // its own AbortController. Without a previous channel, prev_channel_id is sent as an empty
  // string.
  viewMyChannel: (channelId: string, previousChannelId = "", signal?: AbortSignal) =>
    post("/channels/members/me/view", { channel_id: channelId, prev_channel_id: previousChannelId }, signal),
};
