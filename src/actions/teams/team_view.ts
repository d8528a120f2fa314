import { loadChannelsIfNecessary, selectInitialChannel } from "@/actions/channels/channel_view";
import { loadProfilesAndTeamMembersForDMSidebar } from "@/actions/people/sidebar_people";
import { getMyTeams } from "@/actions/teams/teams";
import { ProcessFlags } from "@/client/process_flags";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { DeepLinkTypes } from "@/model/constants/deep_links";
import { NavigationTypes } from "@/model/constants/navigation";
import { RequestStatus } from "@/model/constants/request_status";
import type { TeamRecord } from "@/model/types/teams";
import { getMyChannelMember } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentTeamId, getTeamMemberships, getTeams } from "@/selectors/common";
import { getConfig, getLaunchLink } from "@/selectors/general";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { compareDefault } from "@/utils/collation";

/** Opens the channel that was last seen in the team, unless a link leads to another one. */
export function openFirstChannel(teamId: string): Operation {
  return (dispatch, getState) => {
    if (getLaunchLink(getState())?.type !== DeepLinkTypes.CHANNEL) {
      dispatch(selectInitialChannel(teamId));
    }
  };
}

/** Whether the user is in the channel on screen, and it isn't only what the last session has left. */
function isChannelOpen(state: StoreState): boolean {
  const channelId = getCurrentChannelId(state);
  const isShown = state.views.channel.lastChannelViewTime[channelId] !== undefined;
  return isShown && getMyChannelMember(state, channelId) !== null;
}

/** Opens a channel of a team that has become the current one, at once if any is known, and loads them all. */
export function openTeam(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const hasChannel = () => getCurrentChannelId(getState()) !== "";
    if (!hasChannel() && getState().views.team.lastChannelForTeam[teamId]) {
      dispatch(openFirstChannel(teamId));
    }
    await dispatch(loadChannelsIfNecessary(teamId));
    // The user may have gone on to another team, whose channels have a load of their own.
    if (getCurrentTeamId(getState()) !== teamId) {
      return;
    }
    // The notification opens its channel itself, if there is one.
    const isLeftToNotification = ProcessFlags.appStartedFromPushNotification && hasChannel();
    ProcessFlags.appStartedFromPushNotification = false;
    if (!isLeftToNotification && !isChannelOpen(getState())) {
      dispatch(openFirstChannel(teamId));
    }
    // After the posts, for which the user is waiting.
    void dispatch(loadProfilesAndTeamMembersForDMSidebar(teamId));
  };
}

/** The channel screen opens the team once it sees the change. */
export function handleTeamChange(teamId: string): Operation {
  return (dispatch, getState) => {
    const state = getState();
    if (getCurrentTeamId(state) !== teamId) {
      dispatch({ type: TeamTypes.SELECT_TEAM, data: teamId });
    } else if (!getCurrentChannelId(state)) {
      // Its channels could not be loaded before.
      void dispatch(openTeam(teamId));
    }
  };
}

export function selectFirstAvailableTeam(
  teams: readonly TeamRecord[],
  primaryTeamName = "",
): TeamRecord | undefined {
  const primary = teams.find((team) => team.name === primaryTeamName.toLowerCase());
  return primary ?? [...teams].sort((a, b) => compareDefault(a.display_name, b.display_name))[0];
}

/** The first team to open; without one the user is shown why. */
export function selectDefaultTeam(): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const { ExperimentalPrimaryTeam } = getConfig(state);
    const teams = getTeams(state);
    const mine = Object.keys(getTeamMemberships(state)).flatMap((id) => teams[id] ?? []);
    const held = selectFirstAvailableTeam(mine, ExperimentalPrimaryTeam);
    if (held) {
      dispatch(handleTeamChange(held.id));
      return;
    }

    const { getTeams: allTeams, getMyTeams: myTeams } = state.requests.teams;
    const hasFailed = [allTeams, myTeams].some(({ status }) => status === RequestStatus.FAILURE);
    const { data: loaded } = hasFailed ? {} : await dispatch(getMyTeams());
    if (!loaded) {
      AppEventEmitter.emit(NavigationTypes.NAVIGATION_ERROR_TEAMS);
      return;
    }
    const team = selectFirstAvailableTeam(loaded, ExperimentalPrimaryTeam);
    if (team) {
      dispatch(handleTeamChange(team.id));
    } else {
      AppEventEmitter.emit(NavigationTypes.NAVIGATION_NO_TEAMS);
    }
  };
}
