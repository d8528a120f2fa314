import { createReducer } from "@/state/reducers/create_reducer";
import type { FilesState } from "@/state/types/files";

const initialState: FilesState = { files: {}, fileIdsByPostId: {}, filePublicLink: null };

export const filesReducer = createReducer(initialState, {});
