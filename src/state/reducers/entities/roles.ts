import { createReducer } from "@/state/reducers/create_reducer";
import type { RolesState } from "@/state/types/roles";

const initialState: RolesState = { roles: {}, pending: new Set() };

export const rolesReducer = createReducer(initialState, {});
