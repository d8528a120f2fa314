import { createReducer } from "@/state/reducers/create_reducer";
import type { UsersState } from "@/state/types/users";

const initialState: UsersState = {
  currentUserId: "",
  profiles: {},
  profilesInTeam: {},
  profilesNotInTeam: {},
  profilesWithoutTeam: new Set(),
  profilesInChannel: {},
  profilesNotInChannel: {},
  statuses: {},
  mySessions: [],
  myAudits: [],
  myUserAccessTokens: {},
  stats: {},
  callHistory: [],
  callRecording: [],
  voiceMail: [],
  accountSetting: [],
};

export const usersReducer = createReducer(initialState, {});
