/*
 * Keeps a reply draft for each thread, and the `connectedAt` value that came with its latest load,
 * both keyed by the root post's id. The draft logic is shared with the channels; the key function
 * here passes on the root id, so records with an empty one are ignored.
 */
import { combineReducers } from "redux";
import { PostTypes } from "@/state/action_types/posts";
import { ViewActionTypes } from "@/state/action_types/views";
import { createLastingReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withEntry } from "@/state/reducers/records";
import { changeDraft, type Drafts, draftFileHandlers, openDraft } from "@/state/reducers/views/drafts";

const drafts = createLastingReducer<Drafts>(NOTHING, {
  ...draftFileHandlers(({ rootId }) => rootId),
  [ViewActionTypes.COMMENT_DRAFT_CHANGED]: (state, { rootId, draft }) =>
    changeDraft(state, rootId, { draft }),
  [ViewActionTypes.SET_COMMENT_DRAFT]: (state, { rootId, draft, files }) =>
    changeDraft(state, rootId, { draft, cursorPosition: 0, files }),
  // Moves the cursor only; text and files stay.
  [ViewActionTypes.COMMENT_DRAFT_SELECTION_CHANGED]: (state, { rootId, cursorPosition }) =>
    changeDraft(state, rootId, { cursorPosition }),
  // Opening a thread gives it an empty draft unless it already has one.
  [PostTypes.RECEIVED_POST_SELECTED]: (state, { data }) => openDraft(state, data),
});

const loadedDuring = createLastingReducer<Record<string, number>>(NOTHING, {
  [ViewActionTypes.THREAD_LOADED]: (state, { rootId, connectedAt }) => withEntry(state, rootId, connectedAt),
});

export const threadReducer = combineReducers({ drafts, loadedDuring });
