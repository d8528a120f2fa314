/*
 * Opens a conversation with one person or with several, and can switch the view to it. For one
 * person the state is searched first: a channel that is held, with the user as a member, is shown
 * again, and otherwise the create action is run; a group goes straight to its create action. Names
 * and presence are asked for before that, without waiting. Callers get the channel in `data`, or
 * the result of the failed creation as it is.
 */
import { createDirectChannel, createExternalChannel, createGroupChannel } from "@/actions/channel_creation";
import { handleSelectChannel } from "@/actions/channel_view";
import type { AsyncOperation } from "@/actions/conventions";
import { toggleDMChannel, toggleOMChannel } from "@/actions/conversation_visibility";
import { getProfilesByIds, getStatusesByIds } from "@/actions/users";
import { getMyChannelMember } from "@/selectors/channels";
import { getAllChannels, getCurrentUserId } from "@/selectors/common";
import { General } from "@/state/constants/general";
import { findKeys } from "@/state/large_record";
import type { Operation } from "@/state/types/actions";
import type { ChannelRecord, ChannelType } from "@/state/types/channels";
import { getDirectChannelName } from "@/utils/channel_utils";

/** Names and presence fill in when they come; the conversation does not wait for them. */
function loadPeople(userIds: string[]): Operation {
  return (dispatch) => {
    dispatch(getProfilesByIds(userIds));
    dispatch(getStatusesByIds(userIds));
  };
}

/** Shows the conversation with somebody, a new one only if there is none yet. */
const openConversation =
  (type: ChannelType, create: typeof createDirectChannel, show: typeof toggleDMChannel) =>
  (otherUserId: string, switchToChannel = true): AsyncOperation<ChannelRecord> =>
  async (dispatch, getState) => {
    const state = getState();
    const userId = getCurrentUserId(state);
    dispatch(loadPeople([otherUserId]));

    const name = getDirectChannelName(userId, otherUserId);
    const channels = getAllChannels(state);
    // Name and type both have to match, because the name is built from the two user ids alone: a
    // direct and an outside channel of the same pair would share it.
    const [heldId = ""] = findKeys(channels, (channel) => channel.name === name && channel.type === type);
    // A channel that the state knows without the user's membership does not count as held, and so
    // goes through creation.
    const held = getMyChannelMember(state, heldId) ? channels[heldId] : undefined;
    if (held) dispatch(show(otherUserId, "true", held.id));
    const result = held ? { data: held } : await dispatch(create(userId, otherUserId));

    if (result.data && switchToChannel) dispatch(handleSelectChannel(result.data.id));
    return result;
  };

export const makeDirectChannel = openConversation(General.DM_CHANNEL, createDirectChannel, toggleDMChannel);
export const makeOutsideChannel = openConversation(
  General.OUTSIDE_CHANNEL,
  createExternalChannel,
  toggleOMChannel,
);

/** Opens the conversation of the user with all of these people. */
export function makeGroupChannel(userIds: string[]): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    dispatch(loadPeople(userIds));
    // The user's own id is put in front here, so `userIds` names just the others.
    const result = await dispatch(createGroupChannel([getCurrentUserId(getState()), ...userIds]));
    if (result.data) dispatch(handleSelectChannel(result.data.id));
    return result;
  };
}
