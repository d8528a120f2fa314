import { createReducer } from "@/state/reducers/create_reducer";
import type { BotsState } from "@/state/types/roles";

const initialState: BotsState = { accounts: {} };

export const botsReducer = createReducer(initialState, {});
