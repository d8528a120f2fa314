import { createReducer } from "@/state/reducers/create_reducer";
import type { GroupsState } from "@/state/types/roles";

const initialState: GroupsState = { groups: {}, syncables: {}, members: {} };

export const groupsReducer = createReducer(initialState, {});
