import { createReducer } from "@/state/reducers/create_reducer";
import type { TeamsState } from "@/state/types/teams";

const initialState: TeamsState = {
  currentTeamId: "",
  teams: {},
  myMembers: {},
  membersInTeam: {},
  stats: {},
  groupsAssociatedToTeam: {},
  totalCount: 0,
};

export const teamsReducer = createReducer(initialState, {});
