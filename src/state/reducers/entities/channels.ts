/*
 * Keeps channels, the user's own memberships, all known members, member counts and the selected
 * channel, each in a slice of its own. Every action reaches all slices, and several answer the
 * same one: leaving a channel changes `channels`, `channelsInTeam`, `myMembers` and
 * `membersInChannel`, which must go by the same rules to stay in step. Received records are made
 * whole first and then merged with the held ones, because live events count on between two loads
 * and a late answer must not undo that. Unread posts aren't stored, but follow from a channel's
 * total and the membership's `msg_count`.
 */
import { combineReducers } from "redux";
import { isGroupChannel, isOfTwo } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import type { ChannelMemberRecord, ChannelRecord, ChannelsState } from "@/model/types/channels";
import { ChannelTypes } from "@/state/action_types/channels";
import { SchemeTypes } from "@/state/action_types/schemes";
import { TeamTypes } from "@/state/action_types/teams";
import { UserTypes } from "@/state/action_types/users";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { addIds, removeIds } from "@/state/reducers/id_sets";
import { withMembers, withoutMember, withSchemeRoles } from "@/state/reducers/memberships";
import { withDisplayName } from "@/state/reducers/names";
import {
  getOwn,
  keepNewer,
  updateEntry,
  withEntry,
  withFields,
  withItems,
  withoutKey,
  withoutKeys,
} from "@/state/reducers/records";
import { makeWhole } from "@/state/reducers/whole_records";
import type { ActionRecord } from "@/state/types/actions";
import { groupBy } from "@/utils/group_by";
import { toVisibleText } from "@/utils/visible_text";

type Channels = ChannelsState["channels"];
type MyMembers = ChannelsState["myMembers"];
type MembersInChannel = ChannelsState["membersInChannel"];

/**
 * What the two actions that bring lists of members have in common, so that `receiveMembers` can
 * serve both.
 */
type ChannelMembers = Pick<ActionRecord<"RECEIVED_CHANNEL_MEMBERS">, "data" | "remove" | "currentUserId">;

const getId = (channel: ChannelRecord) => channel.id;
const getChannelId = (member: ChannelMemberRecord) => member.channel_id;
const readMember = (member: ChannelMemberRecord) => makeWhole("channelMember", member);

/** The server names conversations of two only now and then. */
function keepName(held: ChannelRecord, received: ChannelRecord): ChannelRecord {
  // The held name is put in before the merge, as the received record may well win there and would
  // bring its empty name along. Channels of other types may lose their name this way.
  return isOfTwo(received) && !received.display_name
    ? { ...received, display_name: held.display_name }
    : received;
}

/** Conversations are called after their people. */
function readChannel(received: ChannelRecord): ChannelRecord {
  const channel = makeWhole("channel", received);
  // Names of conversations are just cleaned to visible text and may end up empty, which `keepName`
  // relies on to see that a name is missing. Other channels go through `withDisplayName`, which
  // can fall back on another name.
  return isOfTwo(channel) || isGroupChannel(channel)
    ? withFields(channel, { display_name: toVisibleText(channel.display_name) })
    : withDisplayName(channel);
}

/** What the server has counted, without what has been counted here since. */
const getServerCount = ({ total_msg_count, counted_posts = [] }: ChannelRecord) =>
  total_msg_count - counted_posts.length;

/**
 * New posts change a channel's count, but not the time of its last change: what is newer of the two is told apart. The
 * posts that have come since the server counted are added.
 */
function mergeChannel(held: ChannelRecord, received: ChannelRecord): ChannelRecord {
  // The list of counted posts is taken off here and put back below only if some are left, since
  // the record that wins may carry times that the new total already includes.
  const { counted_posts: _, ...newest } = keepNewer(held, keepName(held, received));
  // The total and `last_post_at` must come from the same record, or the times below would be
  // measured against the wrong count. If both are equally new, the received one wins.
  const counted = received.last_post_at < held.last_post_at ? held : received;
  const { last_post_at } = counted;
  // Say the held total is 12 with posts counted here at 100 and 200, and an answer brings a total
  // of 11 with its last post at 100. Then just 200 is later, and the new total is 11 + 1 = 12, so
  // the post at 100 isn't counted twice.
  const later = held.counted_posts?.filter((time) => time > last_post_at) ?? [];
  const total_msg_count = getServerCount(counted) + later.length;
  return { ...newest, last_post_at, total_msg_count, ...(later.length > 0 && { counted_posts: later }) };
}

/** Answers to what was asked longer ago don't come any more. */
const LONGEST_QUESTION_MS = 60_000;

/**
 * Keeps the list short by dropping times that are a minute or more older than the added one: with
 * 1,000 and 50,000 held, adding 61,500 leaves 50,000 and 61,500. The total stays as it is, so a
 * dropped post is from then on taken for one that the server has counted.
 */
const addTime = (times: readonly number[] = [], added: number) => [
  ...times.filter((time) => time > added - LONGEST_QUESTION_MS),
  added,
];

/**
 * Takes the shape of an action, so that it can stand as the handler of every list of channels.
 * `readChannel` must run before the merge, which compares names and calculates with the counts.
 */
const receiveChannels = (state: Channels, { data }: { data: ChannelRecord[] }) =>
  withItems(state, data.map(readChannel), getId, mergeChannel);

const channels = createReducer<Channels>(NOTHING, {
  [ChannelTypes.RECEIVED_CHANNEL]: (state, { data }) => receiveChannels(state, { data: [data] }),
  [ChannelTypes.RECEIVED_CHANNELS]: receiveChannels,
  [ChannelTypes.RECEIVED_ALL_CHANNELS]: receiveChannels,
  [SchemeTypes.RECEIVED_SCHEME_CHANNELS]: receiveChannels,
  // Archiving sets a time and removes nothing, so the channel stays in this slice and in its team.
  // Without a time in the action the held one stays.
  [ChannelTypes.RECEIVED_CHANNEL_DELETED]: (state, { data }) =>
    updateEntry(state, data.id, (channel) => ({
      ...channel,
      delete_at: data.deleteAt ?? channel.delete_at,
    })),
  [ChannelTypes.UPDATE_CHANNEL_HEADER]: (state, { data: { channelId, header } }) =>
    updateEntry(state, channelId, (channel) => ({ ...channel, header })),
  [ChannelTypes.UPDATE_CHANNEL_PURPOSE]: (state, { data: { channelId, purpose } }) =>
    updateEntry(state, channelId, (channel) => ({ ...channel, purpose })),
  [ChannelTypes.UPDATED_CHANNEL_SCHEME]: (state, { data: { channelId, schemeId } }) =>
    updateEntry(state, channelId, (channel) => ({ ...channel, scheme_id: schemeId })),
  // `last_post_at` stays untouched here, as `mergeChannel` needs it to mean the last post in the
  // server's count. The time of the post is noted beside it; without one, the post is treated as
  // if the server had counted it.
  [ChannelTypes.INCREMENT_TOTAL_MSG_COUNT]: (state, { data: { channelId, amount, postedAt } }) =>
    updateEntry(state, channelId, (channel) => ({
      ...channel,
      total_msg_count: channel.total_msg_count + amount,
      ...(postedAt && { counted_posts: addTime(channel.counted_posts, postedAt) }),
    })),
  // A private channel is forgotten, any other stays known. The type is read from the action, not
  // from the held channel, and `channelsInTeam` must decide in the same way.
  [ChannelTypes.LEAVE_CHANNEL]: (state, { data }) =>
    data.type === General.PRIVATE_CHANNEL ? withoutKey(state, data.id) : state,
});

/**
 * Channels are grouped first, so that each team's set is extended once, however many of its
 * channels arrive.
 */
const fileByTeam = (state: ChannelsState["channelsInTeam"], { data }: { data: ChannelRecord[] }) =>
  [...groupBy(data.map(readChannel), (channel) => channel.team_id)].reduce(
    (sets, [teamId, received]) => addIds(sets, teamId, received.map(getId)),
    state,
  );

/**
 * Just the two plain channel actions file ids here. The lists of all channels and of a scheme's
 * channels fill `channels` alone, so a channel can be known without being in its team's set.
 */
const channelsInTeam = createReducer<ChannelsState["channelsInTeam"]>(NOTHING, {
  [ChannelTypes.RECEIVED_CHANNEL]: (state, { data }) => fileByTeam(state, { data: [data] }),
  [ChannelTypes.RECEIVED_CHANNELS]: fileByTeam,
  [ChannelTypes.LEAVE_CHANNEL]: (state, { data }) =>
    data.type === General.PRIVATE_CHANNEL ? removeIds(state, data.team_id ?? "", [data.id]) : state,
});

/** A live event may tell of a channel whose membership is still to be loaded. */
function withMembership(
  state: MyMembers,
  channelId: string,
  fields: Partial<ChannelMemberRecord>,
): MyMembers {
  // The order of the spreads decides: what is held comes first, and the told fields replace it.
  // `makeWhole` then fills in the counts, which later increments add to.
  const membership = { ...getOwn(state, channelId), channel_id: channelId, ...fields };
  return withEntry(state, channelId, makeWhole("channelMember", membership));
}

/** What has been read stays read, though the answer may know nothing of it. */
function mergeMember(held: ChannelMemberRecord, received: ChannelMemberRecord): ChannelMemberRecord {
  // `read_count` is the `msg_count` that reading here has led to. With 12 read, an answer that
  // says 10 is too old: 12 stays, along with the held mentions and viewing time. One that says 15
  // is taken, but 12 is remembered in case an older answer still follows.
  const { read_count = 0, mention_count, last_viewed_at, is_untold } = held;
  // Nothing has been read here yet, so there is nothing to defend against the answer.
  if (read_count === 0) {
    return received;
  }
  return received.msg_count < read_count
    ? { ...received, msg_count: read_count, mention_count, last_viewed_at, read_count, is_untold }
    : { ...received, read_count };
}

const receiveMyMembers = (state: MyMembers, members: ChannelMemberRecord[]) =>
  withItems(state, members.map(readMember), getChannelId, mergeMember);

/**
 * Serves both directions, with a negative amount for reading. The count stops at 0: one mention
 * less three gives 0, not -2.
 */
function countMentions(state: MyMembers, channelId: string, amount: number): MyMembers {
  return updateEntry(state, channelId, (member) => ({
    ...member,
    mention_count: Math.max(member.mention_count + amount, 0),
  }));
}

const noteTelling = (state: MyMembers, channelIds: readonly string[], is_untold: boolean): MyMembers =>
  channelIds.reduce(
    (members, channelId) => updateEntry(members, channelId, (member) => ({ ...member, is_untold })),
    state,
  );

/**
 * What counts as unread is the channel's total less the member's `msg_count`: reading raises the count, and so
 * does a new post where only mentions make the channel unread.
 */
const myMembers = createReducer<MyMembers>(NOTHING, {
  [ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER]: (state, { data }) => receiveMyMembers(state, [data]),
  // `remove` names the channels that may have been left, and those that the answer still contains
  // are spared. With `open` and `secret` in `remove` and `secret` in the data, only `open` goes.
  [ChannelTypes.RECEIVED_MY_CHANNEL_MEMBERS]: (state, { data, remove = [] }) => {
    const received = new Set(data.map(getChannelId));
    const left = remove.filter((channelId) => !received.has(channelId));
    return receiveMyMembers(withoutKeys(state, left), data);
  },
  [ChannelTypes.RECEIVED_CHANNEL_PROPS]: (state, { data }) =>
    withMembership(state, data.channel_id, { notify_props: data.notifyProps }),
  [ChannelTypes.RECEIVED_LAST_VIEWED_AT]: (state, { data: { channel_id, last_viewed_at } }) =>
    withMembership(state, channel_id, { last_viewed_at }),
  // Where every post makes the channel unread, the raised total does so by itself and nothing
  // changes here. With `onlyMentions` the member's count follows the total, as from 10 to 11, and
  // the difference stays the same.
  [ChannelTypes.INCREMENT_UNREAD_MSG_COUNT]: (state, { data: { channelId, amount, onlyMentions } }) =>
    onlyMentions
      ? updateEntry(state, channelId, (member) => ({ ...member, msg_count: member.msg_count + amount }))
      : state,
  // Fewer unread posts mean a higher `msg_count`, hence the plus: reading 1 turns 10 into 11. A
  // negative amount makes posts unread again.
  [ChannelTypes.DECREMENT_UNREAD_MSG_COUNT]: (state, { data: { channelId, amount } }) =>
    updateEntry(state, channelId, (member) => {
      const count = member.msg_count + amount;
      // Both counts are set together, as `mergeMember` measures later answers by `read_count`.
      return { ...member, msg_count: count, read_count: count };
    }),
  [ChannelTypes.READING_UNTOLD]: (state, { data }) => noteTelling(state, data, true),
  [ChannelTypes.READING_TOLD]: (state, { data }) => noteTelling(state, data, false),
  [ChannelTypes.INCREMENT_UNREAD_MENTION_COUNT]: (state, { data: { channelId, amount } }) =>
    countMentions(state, channelId, amount),
  [ChannelTypes.DECREMENT_UNREAD_MENTION_COUNT]: (state, { data: { channelId, amount } }) =>
    countMentions(state, channelId, -amount),
  // The membership goes for every type of channel, also where the channel itself stays known.
  [ChannelTypes.LEAVE_CHANNEL]: (state, { data }) => withoutKey(state, data.id),
});

function receiveMembers(
  state: MembersInChannel,
  { data, remove = [], currentUserId = "" }: ChannelMembers,
): MembersInChannel {
  // Only the user's own membership shows that a channel wasn't left; other people's entries in the
  // answer don't keep the user in it.
  const own = new Set(data.filter((member) => member.user_id === currentUserId).map(getChannelId));
  const left = remove.filter((channelId) => !own.has(channelId));
  // Takes just the current user out of the channels left and leaves the other members there.
  // Without `remove` the list is empty and this step changes nothing.
  const others = left.reduce((members, channelId) => withoutMember(members, channelId, currentUserId), state);
  return withMembers(others, data.map(readMember), getChannelId);
}

/**
 * Takes one user out of one channel. It serves the user's own leaving as well as news that
 * somebody else isn't in the channel.
 */
function leave(
  state: MembersInChannel,
  { data }: { data: { id: string; user_id?: string } },
): MembersInChannel {
  const members = getOwn(state, data.id) ?? {};
  return withEntry(state, data.id, withoutKey(members, data.user_id ?? ""));
}

/**
 * The user's own membership is filed here too, beside `myMembers`, so that a channel's members
 * include the user. Whatever adds or removes it there has to do so here.
 */
const membersInChannel = createReducer<MembersInChannel>(NOTHING, {
  [ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER]: (state, { data }) =>
    withMembers(state, [readMember(data)], getChannelId),
  [ChannelTypes.RECEIVED_CHANNEL_MEMBER]: (state, { data }) =>
    withMembers(state, [readMember(data)], getChannelId),
  [ChannelTypes.RECEIVED_MY_CHANNEL_MEMBERS]: receiveMembers,
  [ChannelTypes.RECEIVED_CHANNEL_MEMBERS]: receiveMembers,
  [ChannelTypes.LEAVE_CHANNEL]: leave,
  [UserTypes.RECEIVED_PROFILE_NOT_IN_CHANNEL]: leave,
  [ChannelTypes.UPDATED_CHANNEL_MEMBER_SCHEME_ROLES]: (state, { data }) =>
    withSchemeRoles(state, data.channelId, data),
});

const stats = createReducer<ChannelsState["stats"]>(NOTHING, {
  [ChannelTypes.RECEIVED_CHANNEL_STATS]: (state, { data }) => withEntry(state, data.channel_id, data),
  // Joining and removing carry the channel's id on the action itself, not in `data`.
  [ChannelTypes.ADD_CHANNEL_MEMBER_SUCCESS]: (state, { id }) =>
    updateEntry(state, id, (held) => ({ ...held, member_count: held.member_count + 1 })),
  // The count doesn't go below one: 5 becomes 4, but 1 - 1 is 0, which is falsy and so gives 1.
  [ChannelTypes.REMOVE_CHANNEL_MEMBER_SUCCESS]: (state, { id }) =>
    updateEntry(state, id, (held) => ({ ...held, member_count: held.member_count - 1 || 1 })),
});

const currentChannelId = createReducer("", {
  [ChannelTypes.SELECT_CHANNEL]: (_state, { data }) => data,
  // Nobody goes on writing in the team that they have left.
  [TeamTypes.SELECT_TEAM]: () => "",
});

const groupsAssociatedToChannel = createLastingReducer<ChannelsState["groupsAssociatedToChannel"]>(
  NOTHING,
  {},
);

const totalCount = createLastingReducer(0, {
  [ChannelTypes.RECEIVED_TOTAL_CHANNEL_COUNT]: (_state, { data }) => data,
});

export const channelsReducer = combineReducers({
  currentChannelId,
  channels,
  channelsInTeam,
  myMembers,
  membersInChannel,
  stats,
  groupsAssociatedToChannel,
  totalCount,
});
