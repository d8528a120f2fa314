import { getMyTeams } from "@/actions/teams/teams";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { NavigationTypes } from "@/model/constants/navigation";
import { RequestStatus } from "@/model/constants/request_status";
import type { TeamRecord } from "@/model/types/teams";
import { getCurrentTeamId, getTeamMemberships, getTeams } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";
import { compareDefault } from "@/utils/collation";

/** The channel screen loads the team's channels once it sees the new team. */
export function handleTeamChange(teamId: string): Operation {
  return (dispatch, getState) => {
    if (getCurrentTeamId(getState()) !== teamId) {
      dispatch({ type: TeamTypes.SELECT_TEAM, data: teamId });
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
