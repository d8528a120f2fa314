import { createReducer } from "@/state/reducers/create_reducer";
import type { MeetingsState } from "@/state/types/vendor";

const initialState: MeetingsState = { meetingsToken: {}, meetingsStatus: {}, meetingsHistory: {} };

export const meetingsReducer = createReducer(initialState, {});
