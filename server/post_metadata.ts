import type { PostProps } from "@/model/types/posts";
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
