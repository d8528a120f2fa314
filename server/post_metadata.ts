import type {
  ImageMetadataRecord,
  PostEmbedRecord,
  PostProps,
  PostRecord,
  ReactionRecord,
} from "@/model/types/posts";
import { findEmojiNames, findFirstLink, findPictures } from "./message_text";
import type { Store, StoredPost } from "./store";

type Metadata = StoredPost["metadata"];

/** What is said of a link depends on what lies there; clients look for a link only in posts with an embed. */
function describeLink({ linkPreviews, pictureSizes }: Store, url: string): PostEmbedRecord {
  const data = linkPreviews.get(url);
  return data ? { type: "opengraph", url, data } : { type: pictureSizes.has(url) ? "image" : "link", url };
}

function knownSizes({ pictureSizes }: Store, urls: string[]): Record<string, ImageMetadataRecord> {
  return Object.fromEntries(
    urls.flatMap((url) => {
      const size = pictureSizes.get(url);
      return size ? [[url, size]] : [];
    }),
  );
}

/**
 * What clients need to draw a post without asking again. They take an absent list as "unknown" and then
 * ask for each post, so every list is there.
 */
export function describeContent(
  store: Store,
  { id, message, props = {}, file_ids = [] }: Pick<PostRecord, "id" | "message" | "props" | "file_ids">,
): Metadata {
  const attachments = props.attachments ?? [];
  const texts = [message, ...attachments.flatMap(readTexts)];
  const link = findFirstLink(message);
  const embeds = link ? [describeLink(store, link)] : [];
  const pictures = [
    ...texts.flatMap(findPictures),
    ...attachments.flatMap(({ image_url = "", thumb_url = "" }) => [image_url, thumb_url]),
    ...embeds.flatMap(({ url = "", data }) => [
      url,
      store.redirects.get(url) ?? "",
      ...(data?.images ?? []).map((image) => image.url ?? ""),
    ]),
  ];
  return {
    embeds: attachments.length > 0 ? [{ type: "message_attachment" }, ...embeds] : embeds,
    emojis: [...new Set(texts.flatMap(findEmojiNames))].flatMap((name) => store.findEmoji(name) ?? []),
    files: file_ids.map((fileId) => ({ ...store.file(fileId).info, post_id: id })),
    images: knownSizes(store, pictures),
    reactions: [],
  };
}

type Attachment = NonNullable<PostProps["attachments"]>[number];

/** Integrations also write numbers there, in which there is nothing to find. */
function readTexts({ pretext = "", title = "", text = "", fields = [], actions = [] }: Attachment): string[] {
  const values = fields.map(({ value = "" }) => value);
  const texts = [pretext, title, text, ...values, ...actions.map(({ name = "" }) => name)];
  return texts.filter((each) => typeof each === "string");
}

/** What reactions change in a post. Clients also need the custom emoji among them. */
export function describeReactions(
  store: Store,
  metadata: Metadata,
  reactions: ReactionRecord[],
): Pick<StoredPost, "has_reactions" | "metadata"> {
  const custom = reactions.flatMap(({ emoji_name }) => store.findEmoji(emoji_name) ?? []);
  const emojis = [...new Set([...metadata.emojis, ...custom])];
  return { has_reactions: reactions.length > 0, metadata: { ...metadata, emojis, reactions } };
}
