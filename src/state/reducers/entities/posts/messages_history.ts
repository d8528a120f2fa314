/*
 * Keeps one list of sent messages and, for each kind, an index into it. An index equal to the
 * list's length stands just past the newest message, and each added message puts both indexes
 * there.
 */
import { Posts } from "@/model/constants/posts";
import type { MessageHistory, MessageKind } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import { createReducer } from "@/state/reducers/create_reducer";

const NO_MESSAGES: MessageHistory = { messages: [], index: { post: -1, comment: -1 } };

function moveTo(state: MessageHistory, kind: MessageKind, index: number): MessageHistory {
  return state.index[kind] === index ? state : { ...state, index: { ...state.index, [kind]: index } };
}

/** The sent messages that the user can call back into the composer, which keeps a place for each kind. */
export const messagesHistory = createReducer(NO_MESSAGES, {
  [PostTypes.ADD_MESSAGE_INTO_HISTORY]: (state, { data }) => {
    // The oldest messages fall out first, and the indexes are set from the shortened list.
    const messages = [...state.messages, data].slice(-Posts.MAX_PREV_MSGS);
    return { messages, index: { post: messages.length, comment: messages.length } };
  },
  [PostTypes.RESET_HISTORY_INDEX]: (state, { data }) => moveTo(state, data, state.messages.length),
  [PostTypes.MOVE_HISTORY_INDEX_BACK]: (state, { data }) =>
    state.index[data] > 0 ? moveTo(state, data, state.index[data] - 1) : state,
  // With 3 messages the index starts at 3, back leads to 2, the newest, and forward stops at 3
  // again.
  [PostTypes.MOVE_HISTORY_INDEX_FORWARD]: (state, { data }) =>
    state.index[data] < state.messages.length ? moveTo(state, data, state.index[data] + 1) : state,
});
