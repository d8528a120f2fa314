import { getMyChannelMember } from "@/actions/channels/channel_members";
import {
  markGroupChannelOpen,
  toggleDMChannel,
  toggleOMChannel,
} from "@/actions/channels/conversation_visibility";
import { callServer } from "@/actions/conventions";
import { loadRolesIfNeeded } from "@/actions/session/roles";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import { getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { ChannelTypes } from "@/state/action_types/channels";
import { UserTypes } from "@/state/action_types/users";
import type { ActionRecord } from "@/state/types/actions";

const { RECEIVED_CHANNEL, RECEIVED_MY_CHANNEL_MEMBER } = ChannelTypes;
const { CHANNEL_USER_ROLE, CHANNEL_ADMIN_ROLE } = General;

/** The server answers with the channel alone, but it has made its creator a member. */
function createMembership(
  channel: ChannelRecord,
  userId: string,
  ...roles: readonly string[]
): ChannelMemberRecord {
  return {
    channel_id: channel.id,
    user_id: userId,
    roles: roles.join(" "),
    last_viewed_at: 0,
    msg_count: 0,
    mention_count: 0,
    notify_props: { desktop: "default", mark_unread: "all" },
    last_update_at: channel.create_at,
  };
}

export const createChannel = (channel: Partial<ChannelRecord>, userId: string) =>
  callServer({
    call: async (dispatch) => {
      const created = await Vadivi4.createChannel(channel);
      dispatch(loadRolesIfNeeded([CHANNEL_USER_ROLE, CHANNEL_ADMIN_ROLE]));
      return created;
    },
    family: "CREATE_CHANNEL",
    records: (created, getState) => {
      // The live event of the new channel may come before the answer, and what followed it knows more.
      const { channels, myMembers } = getState().entities.channels;
      const member = createMembership(created, userId, CHANNEL_USER_ROLE, CHANNEL_ADMIN_ROLE);
      return [
        { type: RECEIVED_CHANNEL, data: channels[created.id] ?? created },
        { type: RECEIVED_MY_CHANNEL_MEMBER, data: myMembers[created.id] ?? member },
      ];
    },
  });

const receivedMembers = (channel: ChannelRecord, userIds: string[]): ActionRecord => ({
  type: UserTypes.RECEIVED_PROFILES_LIST_IN_CHANNEL,
  id: channel.id,
  data: userIds.map((id) => ({ id })),
});

/**
 * The server hands out the conversation that the two have, or else a new one. Either way its counts start anew:
 * whoever opens a conversation goes on to read it.
 */
const createForTwo =
  (create: (userIds: string[]) => Promise<ChannelRecord>, toggle: typeof toggleDMChannel) =>
  (userId: string, otherUserId: string) =>
    callServer({
      call: async (dispatch) => {
        const channel = await create([userId, otherUserId]);
        dispatch(toggle(otherUserId, "true", channel.id));
        dispatch(loadRolesIfNeeded([CHANNEL_USER_ROLE]));
        return channel;
      },
      family: "CREATE_CHANNEL",
      records: (channel) => [
        { type: RECEIVED_CHANNEL, data: channel },
        { type: RECEIVED_MY_CHANNEL_MEMBER, data: createMembership(channel, userId, CHANNEL_USER_ROLE) },
        receivedMembers(channel, [userId, otherUserId]),
      ],
    });

export const createDirectChannel = createForTwo(Vadivi4.createDirectChannel, toggleDMChannel);
export const createExternalChannel = createForTwo(Vadivi4.createExternalChannel, toggleOMChannel);

/** Takes all members, the user included. */
export const createGroupChannel = (userIds: string[]) =>
  callServer({
    call: async (dispatch, getState) => {
      const channel = await Vadivi4.createGroupChannel(userIds);
      const isHeld = Boolean(getMyChannelMemberships(getState())[channel.id]);
      // Without a membership that says what was read, all posts of a group that existed before are unread.
      if (!isHeld && channel.total_msg_count > 0) {
        await dispatch(getMyChannelMember(channel.id));
      }
      dispatch(markGroupChannelOpen(channel.id));
      dispatch(loadRolesIfNeeded([CHANNEL_USER_ROLE]));
      return channel;
    },
    family: "CREATE_CHANNEL",
    records: (channel, getState) => {
      const state = getState();
      const userId = getCurrentUserId(state);
      const held = getMyChannelMemberships(state)[channel.id];
      const member = held ?? createMembership(channel, userId, CHANNEL_USER_ROLE);
      return [
        { type: RECEIVED_CHANNEL, data: channel },
        { type: RECEIVED_MY_CHANNEL_MEMBER, data: member },
        receivedMembers(channel, [...userIds, userId]),
      ];
    },
  });
