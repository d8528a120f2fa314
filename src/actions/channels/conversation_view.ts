import {
  createDirectChannel,
  createExternalChannel,
  createGroupChannel,
} from "@/actions/channels/channel_creation";
import { toggleDMChannel, toggleOMChannel } from "@/actions/channels/conversation_visibility";
import type { AsyncOperation } from "@/actions/conventions";
import { getProfilesByIds, getStatusesByIds } from "@/actions/people/users";
import { getDirectChannelName, isOutsideChannel } from "@/model/channels/channel_utils";
import type { ChannelRecord } from "@/model/types/channels";
import { getChannelByName, getMyChannelMember } from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";

/** Names and presence fill in when they come; the conversation does not wait for them. */
function loadPeople(userIds: string[]): Operation {
  return (dispatch) => {
    dispatch(getProfilesByIds(userIds));
    dispatch(getStatusesByIds(userIds));
  };
}

/** The conversation with somebody, of whatever kind it is, and a new one only if there is none yet. */
const openConversation =
  (create: typeof createDirectChannel) =>
  (otherUserId: string): AsyncOperation<ChannelRecord> =>
  async (dispatch, getState) => {
    const state = getState();
    const userId = getCurrentUserId(state);
    dispatch(loadPeople([otherUserId]));

    const channel = getChannelByName(state, getDirectChannelName(userId, otherUserId));
    const held = channel && getMyChannelMember(state, channel.id) ? channel : undefined;
    if (held) {
      const show = isOutsideChannel(held) ? toggleOMChannel : toggleDMChannel;
      dispatch(show(otherUserId, "true", held.id));
    }
    return held ? { data: held } : dispatch(create(userId, otherUserId));
  };

export const makeDirectChannel = openConversation(createDirectChannel);
export const makeOutsideChannel = openConversation(createExternalChannel);

/** The conversation of the user with all of these people. */
export function makeGroupChannel(userIds: string[]): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    dispatch(loadPeople(userIds));
    return dispatch(createGroupChannel([getCurrentUserId(getState()), ...userIds]));
  };
}
