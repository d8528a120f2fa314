/*
 * Shows and hides conversations by writing the user's preferences. The toggles write
 * unconditionally, through saveVisibility; the "IfNecessary" operations go through showAgain,
 * which first looks whether the conversation is hidden and only then loads its people and
 * membership and saves. loadProfilesForDirect applies these to each closed conversation that has
 * news.
 */
import { getMyChannelMember } from "@/actions/channels/channel_members";
import { getChannelAndMyMember } from "@/actions/channels/late_counts";
import type { AsyncOperation } from "@/actions/conventions";
import { loadMissingPeople } from "@/actions/people/missing_people";
import { getProfilesInChannel } from "@/actions/people/users";
import { savePreferences } from "@/actions/session/preferences";
import { getUserIdFromChannelName, isGroupChannel } from "@/model/channels/channel_utils";
import { Preferences } from "@/model/constants/preferences";
import type { PreferenceRecord } from "@/model/types/preferences";
import { getAllChannels, getCurrentUserId } from "@/selectors/common";
import { getBool } from "@/selectors/preferences";
import { getConversationsWithNews } from "@/selectors/sidebar_channels";

const {
  CATEGORY_DIRECT_CHANNEL_SHOW,
  CATEGORY_OUTSIDE_CHANNEL_SHOW,
  CATEGORY_GROUP_CHANNEL_SHOW,
  CATEGORY_CHANNEL_OPEN_TIME,
} = Preferences;

/** As preferences write it. */
type Flag = "true" | "false";

/** A conversation of two goes by the other user's id, that of a group by its own. */
function saveVisibility(category: string, name: string, value: Flag, openedId?: string): AsyncOperation {
  return async (dispatch, getState) => {
    const user_id = getCurrentUserId(getState());
    const preferences: PreferenceRecord[] = [{ user_id, category, name, value }];
    // With openedId the time of opening is saved in the same call as the visibility, as
    // milliseconds written in digits, under the channel's id and not the other user's.
    if (openedId) {
      const now = `${Date.now()}`;
      preferences.push({ user_id, category: CATEGORY_CHANNEL_OPEN_TIME, name: openedId, value: now });
    }
    return dispatch(savePreferences(user_id, preferences));
  };
}

/**
 * The channel's id is passed on, so the opening time is written whatever the flag is, "false"
 * included.
 */
export const toggleDMChannel = (otherUserId: string, visible: Flag, channelId: string) =>
  saveVisibility(CATEGORY_DIRECT_CHANNEL_SHOW, otherUserId, visible, channelId);

export const toggleOMChannel = (otherUserId: string, visible: Flag, channelId: string) =>
  saveVisibility(CATEGORY_OUTSIDE_CHANNEL_SHOW, otherUserId, visible, channelId);

export const toggleGMChannel = (channelId: string, visible: Flag) =>
  saveVisibility(CATEGORY_GROUP_CHANNEL_SHOW, channelId, visible);

/**
 * Differs from toggleGMChannel with "true" in that the opening time is saved as well.
 */
export const markGroupChannelOpen = (channelId: string) =>
  saveVisibility(CATEGORY_GROUP_CHANNEL_SHOW, channelId, "true", channelId);

/** Loads what a hidden conversation needs to be shown, and shows it. */
function showAgain(category: string, name: string, load: AsyncOperation<unknown>): AsyncOperation {
  return async (dispatch, getState) => {
    // A conversation already shown costs no request. A preference that was never set counts as
    // hidden.
    if (getBool(getState(), category, name)) {
      return { data: true };
    }
    // Not awaited: the preference is saved while the load is still running, and the result tells
    // of the saving alone.
    dispatch(load);
    return dispatch(saveVisibility(category, name, "true"));
  };
}

export const makeDirectChannelVisibleIfNecessary = (otherUserId: string) =>
  showAgain(CATEGORY_DIRECT_CHANNEL_SHOW, otherUserId, loadMissingPeople({ ids: [otherUserId] }));

export const makeOutsideChannelVisibleIfNecessary = (otherUserId: string) =>
  showAgain(CATEGORY_OUTSIDE_CHANNEL_SHOW, otherUserId, loadMissingPeople({ ids: [otherUserId] }));

export const makeGroupMessageVisibleIfNecessary = (channelId: string) =>
  showAgain(CATEGORY_GROUP_CHANNEL_SHOW, channelId, async (dispatch, getState) => {
    // A group held in the state lacks at most the membership; for an unknown one the channel has
    // to be fetched as well.
    const isHeld = Boolean(getAllChannels(getState())[channelId]);
    const load: AsyncOperation<unknown> = isHeld
      ? getMyChannelMember(channelId)
      : getChannelAndMyMember(channelId);
    // Not awaited either, so the profiles are asked for without waiting for the membership.
    dispatch(load);
    return dispatch(getProfilesInChannel(channelId, 0));
  });

/** Shows the closed conversations with news. */
export function loadProfilesForDirect(): AsyncOperation {
  return async (dispatch, getState) => {
    // Read once, before the loop: the preferences saved on the way don't change which
    // conversations are gone through.
    const state = getState();
    for (const channel of getConversationsWithNews(state)) {
      const otherUserId = getUserIdFromChannelName(getCurrentUserId(state), channel.name);
      // The operations start one after the other without being awaited, so the result below comes
      // before they have ended and says nothing of their success.
      dispatch(
        isGroupChannel(channel)
          ? makeGroupMessageVisibleIfNecessary(channel.id)
          : makeDirectChannelVisibleIfNecessary(otherUserId),
      );
    }
    return { data: true };
  };
}
