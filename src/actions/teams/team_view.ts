import { handleSelectChannel, loadChannelsIfNecessary } from "@/actions/channels/channel_view";
import { getChannelAndMyMember } from "@/actions/channels/late_counts";
import { init } from "@/actions/live/websocket";
import { isChannelOpen, openFirstChannel, showTeam } from "@/actions/teams/first_channel";
import { getMyTeams } from "@/actions/teams/teams";
import { ProcessFlags } from "@/client/process_flags";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { RequestStatus } from "@/model/constants/request_status";
import type { TeamRecord } from "@/model/types/teams";
import { getCurrentChannelId, getCurrentTeamId, getTeamMemberships, getTeams } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";
import { compareDefault } from "@/utils/collation";

const LONGEST_WAIT_MS = 3000;
const STEP_MS = 50;

/** Shows what is new in the channel of last time, before anything is known of the others. */
function openSavedChannel(): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const channelId = getCurrentChannelId(getState());
    if (!channelId || ProcessFlags.appStartedFromPushNotification) {
      return;
    }
    const { data } = await dispatch(getChannelAndMyMember(channelId));
    const isLeft = getCurrentChannelId(getState()) !== channelId;
    if (data?.channel.delete_at === 0 && !isLeft && !isChannelOpen(getState())) {
      dispatch(handleSelectChannel(channelId));
    }
  };
}

/**
 * The first live connection loads the channels, with all that has happened until then. Resolves to whether that can be
 * left to it.
 */
function awaitConnection(): Operation<Promise<boolean>> {
  return async (dispatch, getState) => {
    const isConnected = () => getState().websocket.connected;
    const hasFailed = () => getState().requests.general.websocket.status === RequestStatus.FAILURE;
    if (getState().requests.channels.myChannels.status !== RequestStatus.NOT_STARTED || isConnected()) {
      return false;
    }
    // Nobody connects before there is a channel on screen.
    if (!getCurrentChannelId(getState())) {
      dispatch(init()).catch(() => undefined);
    }
    for (let waited = 0; waited < LONGEST_WAIT_MS && !isConnected() && !hasFailed(); waited += STEP_MS) {
      await new Promise((resolve) => setTimeout(resolve, STEP_MS));
    }
    return isConnected();
  };
}

/** Opens a channel of a team that has become the current one, at once if any is known, and has them all loaded. */
export function openTeam(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    if (!getCurrentChannelId(getState()) && getState().views.team.lastChannelForTeam[teamId]) {
      dispatch(openFirstChannel(teamId));
    }
    if (!isChannelOpen(getState())) {
      void dispatch(openSavedChannel());
    }
    const isLoaded = await dispatch(awaitConnection());
    if (!isLoaded && getCurrentTeamId(getState()) === teamId) {
      await dispatch(loadChannelsIfNecessary(teamId));
      dispatch(showTeam(teamId));
    }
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

/** Opens the team of last time, or else the first one; without any the user is shown why. */
export function selectDefaultTeam(): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const { ExperimentalPrimaryTeam } = getConfig(state);
    const teams = getTeams(state);
    const mine = Object.keys(getTeamMemberships(state)).flatMap((id) => teams[id] ?? []);
    const { lastTeamId } = state.views.team;
    const choose = (among: readonly TeamRecord[]) =>
      among.find(({ id }) => id === lastTeamId) ?? selectFirstAvailableTeam(among, ExperimentalPrimaryTeam);
    const held = choose(mine);
    if (held) {
      dispatch(handleTeamChange(held.id));
      return;
    }

    const { getTeams: allTeams, getMyTeams: myTeams } = state.requests.teams;
    const hasFailed = [allTeams, myTeams].some(({ status }) => status === RequestStatus.FAILURE);
    const { data: loaded } = hasFailed ? {} : await dispatch(getMyTeams());
    if (!loaded) {
      AppEventEmitter.emit("NAVIGATION_ERROR_TEAMS");
      return;
    }
    // A notification may have led into a team meanwhile.
    if (getCurrentTeamId(getState()) !== getCurrentTeamId(state)) {
      return;
    }
    const team = choose(loaded);
    if (team) {
      dispatch(handleTeamChange(team.id));
    } else {
      AppEventEmitter.emit("NAVIGATION_NO_TEAMS");
    }
  };
}
