/*
 * Opens a conversation with one person or several and gives back its channel. For one person the
 * state is searched first, and a conversation found there is made visible through the preferences;
 * otherwise the given create operation runs. A group is left to the server each time.
 */
import {
  createDirectChannel,
  createExternalChannel,
  createGroupChannel,
} from "@/actions/channels/channel_creation";
import { toggleDMChannel, toggleOMChannel } from "@/actions/channels/conversation_visibility";
import type { AsyncOperation } from "@/actions/conventions";
import { meetPeople } from "@/actions/people/missing_people";
import { getDirectChannelName, isOutsideChannel } from "@/model/channels/channel_utils";
import type { ChannelRecord } from "@/model/types/channels";
import { getChannelByName, getMyChannelMember } from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";

/** The conversation with somebody, of whatever kind it is, and a new one only if there is none yet. */
const openConversation =
  (create: typeof createDirectChannel) =>
  (otherUserId: string): AsyncOperation<ChannelRecord> =>
  async (dispatch, getState) => {
    const state = getState();
    const userId = getCurrentUserId(state);
    dispatch(meetPeople([otherUserId]));

    const channel = getChannelByName(state, getDirectChannelName(userId, otherUserId));
    // A channel can be held without the user's membership in it. It then counts as not found, and
    // create is called.
    const held = channel && getMyChannelMember(state, channel.id) ? channel : undefined;
    if (held) {
      // The kind of the channel found decides, not the function called: makeDirectChannel on an
      // outside channel sets the outside preference.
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
    dispatch(meetPeople(userIds));
    // The user's own id goes first, before those of the others.
    return dispatch(createGroupChannel([getCurrentUserId(getState()), ...userIds]));
  };
}
