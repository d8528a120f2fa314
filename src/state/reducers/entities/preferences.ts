import { createReducer } from "@/state/reducers/create_reducer";
import type { PreferencesState } from "@/state/types/preferences";

const initialState: PreferencesState = { myPreferences: {} };

export const preferencesReducer = createReducer(initialState, {});
