import { createReducer } from "@/state/reducers/create_reducer";
import type { JobsState } from "@/state/types/admin";

const initialState: JobsState = { jobs: {}, jobsByTypeList: {} };

export const jobsReducer = createReducer(initialState, {});
