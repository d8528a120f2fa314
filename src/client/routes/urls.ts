import { ifSet, path } from "@/client/request";
import { restClient } from "@/client/rest_client";
import { buildQueryString } from "@/utils/state_helpers";

const base = (route: string): string => restClient.getBaseRoute() + route;

/** A new picture has a new address, so that no cache shows the old one. */
const picture = (route: string, lastUpdate?: number): string =>
  base(route) + buildQueryString({ _: ifSet(lastUpdate) });

const file = (route: string, query?: string): string => base(query ? `${route}?${query}` : route);

/** Addresses for those who build or show them themselves; nothing is sent. */
export const urls = {
  getUsersRoute: () => base("/users"),
  getUserRoute: (userId: string) => base(path`/users/${userId}`),
  getTeamsRoute: () => base("/teams"),
  getTeamRoute: (teamId: string) => base(path`/teams/${teamId}`),
  getAppRoute: (teamId: string, userId: string) => base(path`/teams/${teamId}/users/${userId}/apps`),
  getUserTeamRoute: (userId: string, teamId: string) => base(path`/users/${userId}/teams/${teamId}`),
  getTeamSchemeRoute: (teamId: string) => base(path`/teams/${teamId}/scheme`),
  getTeamNameRoute: (teamName: string) => base(path`/teams/name/${teamName}`),
  getTeamMembersRoute: (teamId: string) => base(path`/teams/${teamId}/members`),
  getTeamMemberRoute: (teamId: string, userId: string) => base(path`/teams/${teamId}/members/${userId}`),
  getChannelsRoute: () => base("/channels"),
  getChannelRoute: (channelId: string) => base(path`/channels/${channelId}`),
  getChannelMembersRoute: (channelId: string) => base(path`/channels/${channelId}/members`),
  getChannelMemberRoute: (channelId: string, userId: string) =>
    base(path`/channels/${channelId}/members/${userId}`),
  getChannelSchemeRoute: (channelId: string) => base(path`/channels/${channelId}/scheme`),
  getPostsRoute: () => base("/posts"),
  getPostRoute: (postId: string) => base(path`/posts/${postId}`),
  getReactionsRoute: () => base("/reactions"),
  getCommandsRoute: () => base("/commands"),
  getFilesRoute: () => base("/files"),
  getFileRoute: (fileId: string) => base(path`/files/${fileId}`),
  getPreferencesRoute: (userId: string) => base(path`/users/${userId}/preferences`),
  getIncomingHooksRoute: () => base("/hooks/incoming"),
  getIncomingHookRoute: (hookId: string) => base(path`/hooks/incoming/${hookId}`),
  getOutgoingHooksRoute: () => base("/hooks/outgoing"),
  getOutgoingHookRoute: (hookId: string) => base(path`/hooks/outgoing/${hookId}`),
  getOAuthRoute: () => `${restClient.url}/oauth`,
  getOAuthAppsRoute: () => base("/oauth/apps"),
  getOAuthAppRoute: (appId: string) => base(path`/oauth/apps/${appId}`),
  getEmojisRoute: () => base("/emoji"),
  getEmojiRoute: (emojiId: string) => base(path`/emoji/${emojiId}`),
  getBrandRoute: () => base("/brand"),
  getDataRetentionRoute: () => base("/data_retention"),
  getJobsRoute: () => base("/jobs"),
  getPluginsRoute: () => base("/plugins"),
  getPluginRoute: (pluginId: string) => base(path`/plugins/${pluginId}`),
  getAppsRoute: () => base("/apps"),
  getUserCallHistoryRoute: () => base("/users/callHistory"),
  getUserVoiceMailRoute: () => base("/users/voiceMail"),
  getUserCallRecordingRoute: () => base("/users/callRecording"),
  getUserPresenceState: () => base("/users/presenceState"),
  getRolesRoute: () => base("/roles"),
  getTimezonesRoute: () => base("/system/timezones"),
  getSchemesRoute: () => base("/schemes"),
  getRedirectLocationRoute: () => base("/redirect_location"),
  getBotsRoute: () => base("/bots"),
  getBotRoute: (botId: string) => base(path`/bots/${botId}`),
  getWebSocketUrl: () => base("/websocket"),

  getFileUrl: (fileId: string, query?: string) => file(path`/files/${fileId}`, query),
  getFileThumbnailUrl: (fileId: string, query?: string) => file(path`/files/${fileId}/thumbnail`, query),
  getFilePreviewUrl: (fileId: string, query?: string) => file(path`/files/${fileId}/preview`, query),

  getBrandImageUrl: (timestamp: number) => base(`/brand/image?t=${timestamp}`),
  getProfilePictureUrl: (userId: string, lastUpdate?: number) =>
    picture(path`/users/${userId}/image`, lastUpdate),
  getDefaultProfilePictureUrl: (userId: string) => base(path`/users/${userId}/image/default`),
  getContactPictureUrl: (userId: string, contactId: string, lastUpdate?: number) =>
    picture(path`/users/${userId}/contacts/${contactId}/avatar`, lastUpdate),
  getTeamIconUrl: (teamId: string, lastUpdate?: number) => picture(path`/teams/${teamId}/image`, lastUpdate),
  getSystemEmojiImageUrl: (fileName: string) => `${restClient.url}/static/emoji/${fileName}.png`,
  getCustomEmojiImageUrl: (emojiId: string) => base(path`/emoji/${emojiId}/image`),
};
