import { loadMissingPeople } from "@/actions/people/missing_people";
import { getCustomEmojisByName, systemEmojis } from "@/actions/posts/emojis";
import { General } from "@/model/constants/general";
import { parseNeededCustomEmojisFromText } from "@/model/emojis/emoji_utils";
import { readAttachments } from "@/model/posts/attachments";
import type { PostRecord, PostsById } from "@/model/types/posts";
import * as selectors from "@/selectors/emojis";
import { getConfig } from "@/selectors/general";
import { getUserByUsername } from "@/selectors/users";
import type { Dispatch, GetState } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

type Posts = PostsById | readonly PostRecord[];

/** A name may end in dots and dashes, but most often these belong to the sentence. */
const MENTION = /(?<!\w)@(([a-z0-9._-]*[a-z0-9_])[.-]*)/gi;

/** The people whom the posts name and of whom nothing is known yet. */
export function getNeededAtMentionedUsernames(state: StoreState, posts: readonly PostRecord[]): Set<string> {
  const needed = new Set<string>();
  for (const { message } of posts) {
    if (!message?.includes("@")) {
      continue;
    }
    const isKnown = (name: string) => getUserByUsername(state, name) !== undefined;
    for (const [, whole = "", short = ""] of message.matchAll(MENTION)) {
      if (General.SPECIAL_MENTIONS.includes(short) || isKnown(whole) || isKnown(short)) {
        continue;
      }
      needed.add(whole).add(short);
    }
  }
  return needed;
}

function getTexts(post: PostRecord): string[] {
  return [
    post.message,
    ...readAttachments(post).flatMap(({ fields = [], pretext = "", text = "" }) => [
      ...fields.map(({ value = "" }) => value),
      pretext,
      text,
    ]),
  ];
}

/** The emoji that the posts name and that only the server may know. */
export function getNeededCustomEmojis(state: StoreState, posts: readonly PostRecord[]): Set<string> {
  // Newer servers send the emoji with the posts.
  if (getConfig(state).EnableCustomEmoji !== "true" || posts[0]?.metadata) {
    return new Set();
  }
  return parseNeededCustomEmojisFromText(
    posts.flatMap(getTexts).join(" "),
    systemEmojis,
    selectors.getCustomEmojisByName(state),
    state.entities.emojis.nonExistentEmoji,
  );
}

/** Each is a request. Who names more of them in a message wants to keep everybody's app busy. */
const MOST_NEW_EMOJIS = 100;

/** Loads what the posts need in order to be shown and the state lacks. */
export async function getProfilesAndStatusesForPosts(
  posts: Posts,
  dispatch: Dispatch,
  getState: GetState,
): Promise<void> {
  const list = Object.values(posts);
  const state = getState();
  const ids = list.flatMap((post) => post.user_id || []);
  const usernames = [...getNeededAtMentionedUsernames(state, list)];
  const emojis = [...getNeededCustomEmojis(state, list)].slice(0, MOST_NEW_EMOJIS);
  await Promise.all([
    dispatch(loadMissingPeople({ ids, usernames })),
    dispatch(getCustomEmojisByName(emojis)),
  ]);
}
