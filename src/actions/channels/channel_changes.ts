/*
 * Selects, patches, archives and favours channels. Archiving waits for the server and then decides
 * from the state of that moment whether the user must be moved to a landing channel, which is
 * found by name in the current team. Favourites are no part of the channel itself: they are
 * preferences of the user, saved and deleted through the preference actions.
 */
import { type AsyncOperation, bindClientFunc, callServer, confirm } from "@/actions/conventions";
import { deletePreferences, savePreferences } from "@/actions/session/preferences";
import { Vadivi4 } from "@/client/vadivi4";
import { Preferences } from "@/model/constants/preferences";
import { getChannelsNameMapInTeam, getRedirectChannelNameForTeam } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { showsArchivedChannels } from "@/selectors/general";
import { ChannelTypes } from "@/state/action_types/channels";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

export const selectChannel = (channelId: string): ActionRecord<"SELECT_CHANNEL"> => ({
  type: ChannelTypes.SELECT_CHANNEL,
  data: channelId,
});

/**
 * Exported so that other operations that update a channel can report under the same request family
 * and store the answer in the same way.
 */
export const channelUpdate = { family: "UPDATE_CHANNEL", received: ChannelTypes.RECEIVED_CHANNEL } as const;

export const patchChannel = bindClientFunc(Vadivi4.patchChannel, channelUpdate);

/** Where to go when the current channel is gone. */
export function selectLandingChannel(state: StoreState): ActionRecord<"SELECT_CHANNEL">[] {
  const teamId = getCurrentTeamId(state);
  // The redirect name may belong to a channel that isn't held. The list is then empty and the
  // selection stays as it was, so callers can spread the result without a check.
  const landing = getChannelsNameMapInTeam(state, teamId)[getRedirectChannelNameForTeam(state, teamId)];
  return landing ? [selectChannel(landing.id)] : [];
}

/** Archives the channel for everybody. */
export const deleteChannel = (channelId: string): AsyncOperation =>
  callServer({
    call: () => confirm(Vadivi4.deleteChannel(channelId)),
    records: (_done, getState) => {
      // Read after the server has answered: a user who has meanwhile gone to another channel is
      // not pulled away from it.
      const state = getState();
      const viewArchivedChannels = showsArchivedChannels(state);
      // With "provisions" current and archived, `isLost` is true when archived channels are hidden
      // and false when they are shown.
      const isLost = getCurrentChannelId(state) === channelId && !viewArchivedChannels;
      // The move is listed ahead of the deletion, and its target comes from the state before
      // either is applied.
      return [
        ...(isLost ? selectLandingChannel(state) : []),
        { type: ChannelTypes.DELETE_CHANNEL_SUCCESS, data: { id: channelId, viewArchivedChannels } },
      ];
    },
  });

const { CATEGORY_FAVORITE_CHANNEL } = Preferences;

export function favoriteChannel(channelId: string): AsyncOperation {
  return async (dispatch, getState) => {
    const user_id = getCurrentUserId(getState());
    // The channel's id serves as the name of the preference, so each favourite is an entry of its
    // own. The value is the string "true", not a boolean.
    const favorite = { user_id, category: CATEGORY_FAVORITE_CHANNEL, name: channelId, value: "true" };
    Vadivi4.trackEvent("action", "action_channels_favorite");
    return dispatch(savePreferences(user_id, [favorite]));
  };
}

export function unfavoriteChannel(channelId: string): AsyncOperation {
  return async (dispatch, getState) => {
    const user_id = getCurrentUserId(getState());
    Vadivi4.trackEvent("action", "action_channels_unfavorite");
    // User, category and name are enough to say which preference goes; they must match those that
    // `favoriteChannel` saves.
    return dispatch(
      deletePreferences(user_id, [{ user_id, category: CATEGORY_FAVORITE_CHANNEL, name: channelId }]),
    );
  };
}
