import { selectInitialChannel } from "@/actions/channels/channel_view";
import { loadProfilesAndTeamMembersForDMSidebar } from "@/actions/people/sidebar_people";
import { ProcessFlags } from "@/client/process_flags";
import { DeepLinkTypes } from "@/model/constants/deep_links";
import { getMyChannelMember } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentTeamId } from "@/selectors/common";
import { getLaunchLink } from "@/selectors/general";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** Opens the channel that was last seen in the team, unless a link leads to another one. */
export function openFirstChannel(teamId: string): Operation {
  return (dispatch, getState) => {
    if (getLaunchLink(getState())?.type !== DeepLinkTypes.CHANNEL) {
      dispatch(selectInitialChannel(teamId));
    }
  };
}

/** Whether the user is in the channel on screen, and it isn't only what the last session has left. */
export function isChannelOpen(state: StoreState): boolean {
  const channelId = getCurrentChannelId(state);
  const isShown = state.views.channel.lastChannelViewTime[channelId] !== undefined;
  return isShown && getMyChannelMember(state, channelId) !== null;
}

/** To be called whenever the channels of a team have come: opens one of them, unless that has been done. */
export function showTeam(teamId: string): Operation {
  return (dispatch, getState) => {
    // The user may have gone on to another team, whose channels have a load of their own.
    if (getCurrentTeamId(getState()) !== teamId) {
      return;
    }
    // The notification opens its channel itself, if there is one.
    const isLeftToNotification =
      ProcessFlags.appStartedFromPushNotification && getCurrentChannelId(getState()) !== "";
    ProcessFlags.appStartedFromPushNotification = false;
    if (!isLeftToNotification && !isChannelOpen(getState())) {
      dispatch(openFirstChannel(teamId));
    }
    // After the posts, for which the user is waiting.
    void dispatch(loadProfilesAndTeamMembersForDMSidebar(teamId));
  };
}
