import { createReducer } from "@/state/reducers/create_reducer";
import type { ContactSettingsRecord } from "@/state/types/vendor";

const initialState: Record<string, ContactSettingsRecord> = {};

export const contactSettingsReducer = createReducer(initialState, {});
