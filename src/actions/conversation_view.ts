import { createDirectChannel, createGroupChannel } from "@/actions/channel_creation";
import { handleSelectChannel } from "@/actions/channel_view";
import type { AsyncOperation } from "@/actions/conventions";
import { toggleDMChannel } from "@/actions/conversation_visibility";
import { getProfilesByIds, getStatusesByIds } from "@/actions/users";
import { getChannelByName, getMyChannelMember } from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";
import type { ChannelRecord } from "@/state/types/channels";
import { getDirectChannelName } from "@/utils/channel_utils";

/** Names and presence fill in when they come; the conversation does not wait for them. */
function loadPeople(userIds: string[]): Operation {
  return (dispatch) => {
    dispatch(getProfilesByIds(userIds));
    dispatch(getStatusesByIds(userIds));
  };
}

/** Shows the conversation with somebody, a new one only if there is none yet. */
export function makeDirectChannel(
  otherUserId: string,
  switchToChannel = true,
): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    const state = getState();
    const userId = getCurrentUserId(state);
    dispatch(loadPeople([otherUserId]));

    const held = getChannelByName(state, getDirectChannelName(userId, otherUserId));
    const isMember = held !== null && getMyChannelMember(state, held.id) !== null;
    if (isMember) dispatch(toggleDMChannel(otherUserId, "true", held.id));
    const result = isMember ? { data: held } : await dispatch(createDirectChannel(userId, otherUserId));

    if (result.data && switchToChannel) dispatch(handleSelectChannel(result.data.id));
    return result;
  };
}

/** Opens the conversation of the user with all of these people. */
export function makeGroupChannel(userIds: string[]): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    dispatch(loadPeople(userIds));
    const result = await dispatch(createGroupChannel([getCurrentUserId(getState()), ...userIds]));
    if (result.data) dispatch(handleSelectChannel(result.data.id));
    return result;
  };
}
