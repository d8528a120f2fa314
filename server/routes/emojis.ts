import type { CustomEmojiRecord } from "@/model/types/emojis";
import { notFound } from "../api_error";
import { pictureReply } from "../pictures";
import { readPage } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

function findEmojis(store: Store, term: string): CustomEmojiRecord[] {
  return [...store.emojis.values()]
    .filter((emoji) => emoji.name.includes(term.toLowerCase()))
    .sort((a, b) => a.name.localeCompare(b.name));
}

export const emojiRoutes = routes({
  "GET /emoji": ({ server, query }) => {
    const { start, end } = readPage(query);
    return findEmojis(server.store, "").slice(start, end);
  },
  "GET /emoji/autocomplete": ({ server, query }) => findEmojis(server.store, query.get("name") ?? ""),
  "POST /emoji/search": ({ server, body }) => findEmojis(server.store, body.fields().optionalText("term")),
  "GET /emoji/name/:name": ({ server, params }) => {
    const emoji = server.store.findEmoji(params.name);
    if (!emoji) {
      throw notFound("emoji");
    }
    return emoji;
  },
  "GET /emoji/:emoji/image": ({ server, params }) => {
    const picture = server.store.pictures.get(params.emoji);
    if (!picture) {
      throw notFound("emoji");
    }
    return pictureReply(picture);
  },
});
