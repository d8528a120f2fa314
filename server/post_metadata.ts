import type { PostProps, ReactionRecord } from "@/model/types/posts";
import type { Store, StoredPost } from "./store";

const IMAGE = /!\[[^[\]]*\]\(([^\s()]+)(?:\s[^()]*)?\)/g;
const LINK = /https?:\/\/[^\s)<>\]]+/;
const EMOJI_NAME = /:([a-z0-9_+-]+):/g;

/**
 * What clients need to draw a post without asking again. They take an absent list as "unknown" and then
 * ask for each post, so every list is there.
 */
export function describeContent(
  store: Store,
  message: string,
  props: PostProps,
  fileIds: string[],
  postId: string,
): StoredPost["metadata"] {
  const attachments = props.attachments ?? [];
  const link = LINK.exec(message.replace(IMAGE, ""))?.[0];
  const preview = link && store.linkPreviews.get(link);
  const embeds = attachments.length > 0 ? [{ type: "message_attachment" }] : [];
  const pictures = [
    ...Array.from(message.matchAll(IMAGE), ([, url]) => url),
    ...attachments.flatMap(({ image_url, thumb_url }) => [image_url, thumb_url]),
    ...(preview ? (preview.images ?? []).map(({ url }) => url) : []),
  ];
  return {
    embeds: preview ? [...embeds, { type: "opengraph", url: link, data: preview }] : embeds,
    emojis: Array.from(message.matchAll(EMOJI_NAME), ([, name = ""]) => store.findEmoji(name)).filter(
      (emoji) => emoji !== undefined,
    ),
    files: fileIds.map((id) => ({ ...store.file(id).info, post_id: postId })),
    images: Object.fromEntries(
      pictures.flatMap((url = "") => {
        const size = store.pictureSizes.get(url);
        return size ? [[url, size]] : [];
      }),
    ),
    reactions: [],
  };
}

/** What reactions change in a post. Clients also need the custom emoji among them. */
export function describeReactions(
  store: Store,
  metadata: StoredPost["metadata"],
  reactions: ReactionRecord[],
): Pick<StoredPost, "has_reactions" | "metadata"> {
  const custom = reactions.flatMap(({ emoji_name }) => store.findEmoji(emoji_name) ?? []);
  const emojis = [...new Set([...metadata.emojis, ...custom])];
  return { has_reactions: reactions.length > 0, metadata: { ...metadata, emojis, reactions } };
}
