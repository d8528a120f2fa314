import { createReducer } from "@/state/reducers/create_reducer";
import type { PostsState } from "@/state/types/posts";

const initialState: PostsState = {
  posts: {},
  pendingPostIds: [],
  postsInChannel: {},
  postsInThread: {},
  reactions: {},
  openGraph: {},
  messagesHistory: { messages: [], index: { post: -1, comment: -1 } },
  expandedURLs: {},
  selectedPostId: "",
  currentFocusedPostId: "",
};

export const postsReducer = createReducer(initialState, {});
