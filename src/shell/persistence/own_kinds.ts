import { createSelector } from "reselect";

import { handleCommentDraftChanged, handlePostDraftChanged } from "@/actions/posts/drafts";
import { postRemoved, receivedNewPost } from "@/actions/posts/post_records";
import type { WRITTEN_KINDS } from "@/actions/session/unsent_work";
import type { FileInfoRecord } from "@/model/types/files";
import type { PostRecord } from "@/model/types/posts";
import { getDraftForChannel, getThreadDraft } from "@/selectors/drafts";
import { getAllPosts, getPost, getUnsentPosts, isPostSent } from "@/selectors/posts";
import { FileTypes } from "@/state/action_types/files";
import { PERSIST_REHYDRATE } from "@/state/action_types/outbox";
import { PostTypes } from "@/state/action_types/posts";
import { ViewActionTypes } from "@/state/action_types/views";
import { withEntry } from "@/state/reducers/records";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import type { PostDraft } from "@/state/types/views";

type ById<Value> = Readonly<Record<string, Value>>;

/** What only this device has, and where it belongs in the state. */
export interface Kind {
  /** By id, all that there is now. */
  find: (state: StoreState) => ById<unknown>;
  /** Takes in what was kept as a text, or that it is gone. */
  receive: (state: StoreState, id: string, text: string | undefined) => ActionRecord[];
  /** Each open page has its own; only the next one to start goes on with it. */
  isOfPage?: boolean;
  /** What a page is doing. Another one goes on with it once that page is gone. */
  isWork?: boolean;
  /** A tab that is loaded again goes on with its own, and only a new one with the last of all. */
  isOfTab?: boolean;
}

function defineKind<Value>(
  find: (state: StoreState) => ById<Value>,
  receive: (state: StoreState, id: string, value: Value | undefined) => ActionRecord[],
): Kind {
  return { find, receive: (state, id, text) => receive(state, id, text && JSON.parse(text)) };
}

const restore = (payload: Record<string, unknown>): ActionRecord => ({ type: PERSIST_REHYDRATE, payload });

function keepFilled<Item, Value extends { length: number }>(
  items: ById<Item>,
  getValue: (item: Item) => Value,
): ById<Value> {
  const entries = Object.entries(items).map(([id, item]) => [id, getValue(item)] as const);
  return Object.fromEntries(entries.filter(([, value]) => value.length > 0));
}

/** Text and files of a draft change each on their own, also from two pages. */
const findDrafts = <Value extends { length: number }>(
  place: "channel" | "thread",
  getValue: (draft: PostDraft) => Value,
) =>
  createSelector([({ views }: StoreState) => views[place].drafts], (drafts) => keepFilled(drafts, getValue));

interface UnsentPost {
  post: PostRecord;
  files: FileInfoRecord[];
}

const getFiles = ({ entities }: StoreState) => entities.files.files;

const withFiles = (posts: readonly PostRecord[], files: ById<FileInfoRecord>): ById<UnsentPost> =>
  Object.fromEntries(
    posts.map((post) => [post.id, { post, files: (post.file_ids ?? []).flatMap((id) => files[id] ?? []) }]),
  );

const findUnsentPosts = createSelector([getUnsentPosts, getFiles], withFiles);

const findQueuedPosts = createSelector(
  [({ offline }: StoreState) => offline.outbox, getAllPosts, getFiles],
  (outbox, posts, files) => {
    const queued = outbox.flatMap((record) =>
      record.type === PostTypes.RECEIVED_NEW_POST ? (posts[record.data.id] ?? []) : [],
    );
    // One that another page has shown as failed doesn't go out from here.
    return withFiles(
      queued.filter((post) => !post.failed),
      files,
    );
  },
);

function receiveUnsentPost(state: StoreState, id: string, unsent: UnsentPost | undefined): ActionRecord[] {
  const held = getPost(state, id);
  if (!unsent) {
    return held?.failed ? [postRemoved(held)] : [];
  }
  if (isPostSent(state, id)) {
    return [];
  }
  const { post, files } = unsent;
  return [
    // Where pages can't tell for certain which others are open, this one may still be sending it.
    ...(held ? [postRemoved(held)] : []),
    { type: FileTypes.RECEIVED_FILES_FOR_POST, postId: id, data: files },
    receivedNewPost(post),
  ];
}

/** A setting is one value for the whole device. */
const defineSetting = (name: "announcement" | "recentEmojis"): Kind =>
  defineKind(
    createSelector([({ views }: StoreState) => views[name]], (value) =>
      keepFilled({ "": value }, (it) => it),
    ),
    (_state, _id, value) => (value === undefined ? [] : [restore({ views: { [name]: value } })]),
  );

type Place = StoreState["views"]["team"];

/** The copy of the state is saved later than the place, and may be that of another page. */
function returnTo({ entities }: StoreState, team: Place): ActionRecord[] {
  const { teams, channels } = entities;
  const [currentChannelId = ""] = team.lastChannelForTeam[team.lastTeamId] ?? [];
  const place = restore({ views: { team } });
  // Whoever has just signed in has nothing of it yet.
  if (!teams.currentTeamId || !teams.teams[team.lastTeamId]) {
    return [place];
  }
  return [
    place,
    restore({
      entities: {
        teams: { ...teams, currentTeamId: team.lastTeamId },
        channels: { ...channels, currentChannelId },
      },
    }),
  ];
}

/** The names stand in the storage. */
export const KINDS: ById<Kind> & Record<(typeof WRITTEN_KINDS)[number], Kind> = {
  channelText: defineKind(
    findDrafts("channel", ({ draft }) => draft),
    (_state, id, text = "") => [handlePostDraftChanged(id, text)],
  ),
  channelFiles: defineKind(
    findDrafts("channel", ({ files }) => files),
    (state, channelId, files = []) => [
      {
        type: ViewActionTypes.SET_POST_DRAFT,
        channelId,
        draft: getDraftForChannel(state, channelId).draft,
        files,
      },
    ],
  ),
  threadText: defineKind(
    findDrafts("thread", ({ draft }) => draft),
    (_state, id, text = "") => [handleCommentDraftChanged(id, text)],
  ),
  threadFiles: defineKind(
    findDrafts("thread", ({ files }) => files),
    (state, rootId, files = []) => [
      {
        type: ViewActionTypes.SET_COMMENT_DRAFT,
        rootId,
        draft: getThreadDraft(state, rootId).draft,
        files,
      },
    ],
  ),
  unsentPost: defineKind(findUnsentPosts, receiveUnsentPost),
  // Its page is gone before the server had answered. If it has the post nevertheless, that takes the place of this.
  queuedPost: {
    ...defineKind(findQueuedPosts, (state, id, queued) =>
      queued ? receiveUnsentPost(state, id, { ...queued, post: { ...queued.post, failed: true } }) : [],
    ),
    isWork: true,
  },
  announcement: defineSetting("announcement"),
  recentEmojis: defineSetting("recentEmojis"),
  recentSearches: defineKind(
    ({ entities }) => entities.search.recent,
    ({ entities: { search } }, teamId, searches = []) => [
      restore({ entities: { search: { ...search, recent: withEntry(search.recent, teamId, searches) } } }),
    ],
  ),
  place: {
    ...defineKind(
      createSelector(
        [({ views }: StoreState) => views.team],
        (team): ById<Place> => (team.lastTeamId ? { "": team } : {}),
      ),
      (state, _id, team) => (team ? returnTo(state, team) : []),
    ),
    isOfPage: true,
    isOfTab: true,
  },
};
