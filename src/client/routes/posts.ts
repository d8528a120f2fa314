/*
 * Builds the requests for posts, reactions, post searches, message actions, file links and
 * preferences. Reads put their filters in the query, and writes send a record or a small object as
 * the body. Creating a post and running an action first report a usage event through restClient
 * and then send their request. Two functions stand outside the table because a simpler entry also
 * calls them: searchPosts wraps searchPostsWithParams, and doPostAction wraps
 * doPostActionWithCookie.
 */
import { get, PER_PAGE_DEFAULT, path, post, put, remove } from "@/client/request";
import { restClient } from "@/client/rest_client";
import type { FileInfoRecord } from "@/model/types/files";
import type { OpenGraphRecord, PostList, PostRecord, ReactionRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { SearchParams, SearchPostList } from "@/model/types/search";

type PostPatch = Partial<PostRecord>;
type PostPatchWithId = PostPatch & Pick<PostRecord, "id">;

/** Search terms come with as much of the rest as the caller wants to set. */
type SearchRequest = Partial<SearchParams> & Pick<SearchParams, "terms">;

const searchPostsWithParams = (teamId: string, params: SearchRequest) =>
  post<SearchPostList>(path`/teams/${teamId}/posts/search`, params);

/**
 * A selected option is what tells a menu from a button. With "blue" the event is
 * api_interactive_messages_menu_selected; with the default empty string it is
 * api_interactive_messages_button_clicked.
 */
function doPostActionWithCookie(postId: string, actionId: string, cookie: string, selectedOption = "") {
  const event = selectedOption ? "menu_selected" : "button_clicked";
  restClient.trackEvent("api", `api_interactive_messages_${event}`);
  // The action id is encoded and appended by hand, so "a/b" becomes "a%2Fb" and stays one segment
  // of the route. An empty cookie becomes undefined, a value that JSON.stringify leaves out of an
  // object.
  return post<{ trigger_id?: string }>(path`/posts/${postId}/actions/` + encodeURIComponent(actionId), {
    selected_option: selectedOption,
    cookie: cookie === "" ? undefined : cookie,
  });
}

export const postRoutes = {
  // Only the channel id goes into the event; the text of the post does not. The event is reported
  // before the server has accepted the post.
  createPost: (newPost: PostPatch) => {
    restClient.trackEvent("api", "api_posts_create", { channel_id: newPost.channel_id });
    return post<PostRecord>("/posts", newPost);
  },
  updatePost: (changed: PostPatchWithId) => put<PostRecord>(path`/posts/${changed.id}`, changed),
  patchPost: (patch: PostPatchWithId) => put<PostRecord>(path`/posts/${patch.id}/patch`, patch),
  deletePost: (postId: string) => remove(path`/posts/${postId}`),
  getPost: (postId: string) => get<PostRecord>(path`/posts/${postId}`),
  getPostThread: (postId: string) => get<PostList>(path`/posts/${postId}/thread`, { for_mobile: 1 }),
  getPosts: (channelId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<PostList>(path`/channels/${channelId}/posts`, { page, per_page: perPage }),
  // Shares its route with getPosts but sends since in place of page and per_page, so the caller
  // sets no limit on the number of posts here.
  getPostsSince: (channelId: string, since: number) =>
    get<PostList>(path`/channels/${channelId}/posts`, { since }),
  // The post id is an anchor in the query and not part of the route. getPostsAfter differs only in
  // the key, after instead of before, and both page from that anchor.
  getPostsBefore: (channelId: string, postId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<PostList>(path`/channels/${channelId}/posts`, { before: postId, page, per_page: perPage }),
  getPostsAfter: (channelId: string, postId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<PostList>(path`/channels/${channelId}/posts`, { after: postId, page, per_page: perPage }),
  getFileInfosForPost: (postId: string) => get<FileInfoRecord[]>(path`/posts/${postId}/files/info`),
  getFlaggedPosts: (userId: string, channelId = "", teamId = "", page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<PostList>(path`/users/${userId}/posts/flagged`, {
      channel_id: channelId,
      team_id: teamId,
      page,
      per_page: perPage,
    }),
  getPinnedPosts: (channelId: string) => get<PostList>(path`/channels/${channelId}/pinned`),
  pinPost: (postId: string) => post(path`/posts/${postId}/pin`),
  unpinPost: (postId: string) => post(path`/posts/${postId}/unpin`),

  addReaction: (userId: string, postId: string, emojiName: string) =>
    post<ReactionRecord>("/reactions", { user_id: userId, post_id: postId, emoji_name: emojiName }),
  // Names the reaction entirely by its route, whereas addReaction puts the same three values in a
  // body.
  removeReaction: (userId: string, postId: string, emojiName: string) =>
    remove(path`/users/${userId}/posts/${postId}/reactions/${emojiName}`),
  getReactionsForPost: (postId: string) => get<ReactionRecord[]>(path`/posts/${postId}/reactions`),

  searchPostsWithParams,
  searchPosts: (teamId: string, terms: string, isOrSearch: boolean) =>
    searchPostsWithParams(teamId, { terms, is_or_search: isOrSearch }),
  getOpenGraphMetadata: (url: string) => post<OpenGraphRecord>("/opengraph", { url }),

  doPostActionWithCookie,
  // Passes an empty cookie to the function above, which turns it into undefined. The event choice
  // and the encoding are shared that way.
  doPostAction: (postId: string, actionId: string, selectedOption = "") =>
    doPostActionWithCookie(postId, actionId, "", selectedOption),

  getFilePublicLink: (fileId: string) => get<{ link: string }>(path`/files/${fileId}/link`),

  savePreferences: (userId: string, preferences: PreferenceRecord[]) =>
    put(path`/users/${userId}/preferences`, preferences),
  getMyPreferences: () => get<PreferenceRecord[]>("/users/me/preferences"),
  // A preference is named here without its value, so the type leaves that field out. The list
  // travels as the body of a post.
  deletePreferences: (userId: string, preferences: Omit<PreferenceRecord, "value">[]) =>
    post(path`/users/${userId}/preferences/delete`, preferences),
};
