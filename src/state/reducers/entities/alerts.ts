import { createReducer } from "@/state/reducers/create_reducer";
import type { AlertsState } from "@/state/types/admin";

const initialState: AlertsState = { alertStack: [] };

export const alertsReducer = createReducer(initialState, {});
