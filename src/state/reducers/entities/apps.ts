import { createReducer } from "@/state/reducers/create_reducer";
import type { AppsState } from "@/state/types/vendor";

const initialState: AppsState = { appsPermission: {}, teamUsersAppPermission: {}, teams: {} };

export const appsReducer = createReducer(initialState, {});
