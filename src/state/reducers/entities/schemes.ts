import { createReducer } from "@/state/reducers/create_reducer";
import type { SchemesState } from "@/state/types/roles";

const initialState: SchemesState = { schemes: {} };

export const schemesReducer = createReducer(initialState, {});
