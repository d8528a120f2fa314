import { createReducer } from "@/state/reducers/create_reducer";
import type { AppIdState } from "@/state/types/vendor";

const initialState: AppIdState = { appId: [] };

export const appReducer = createReducer(initialState, {});
