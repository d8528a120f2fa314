import {
  createDirectChannel,
  createExternalChannel,
  createGroupChannel,
} from "@/actions/channels/channel_creation";
import { handleSelectChannel } from "@/actions/channels/channel_view";
import { toggleDMChannel, toggleOMChannel } from "@/actions/channels/conversation_visibility";
import type { AsyncOperation } from "@/actions/conventions";
import { getProfilesByIds, getStatusesByIds } from "@/actions/people/users";
import { getDirectChannelName } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import type { ChannelRecord, ChannelType } from "@/model/types/channels";
import { getMyChannelMember } from "@/selectors/channels";
import { getAllChannels, getCurrentUserId } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";
import { findKeys } from "@/utils/large_record";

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
    const [heldId = ""] = findKeys(channels, (channel) => channel.name === name && channel.type === type);
    const held = getMyChannelMember(state, heldId) ? channels[heldId] : undefined;
    if (held) {
      dispatch(show(otherUserId, "true", held.id));
    }
    const result = held ? { data: held } : await dispatch(create(userId, otherUserId));

    if (result.data && switchToChannel) {
      dispatch(handleSelectChannel(result.data.id));
    }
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
    const result = await dispatch(createGroupChannel([getCurrentUserId(getState()), ...userIds]));
    if (result.data) {
      dispatch(handleSelectChannel(result.data.id));
    }
    return result;
  };
}
