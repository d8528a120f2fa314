/*
 * Serves custom emojis: creating one, listing, searching by part of a name, and fetching the
 * picture. The reading routes share one lookup that gives emojis in name order, so pages are cut
 * from a sorted list. Creating checks permission and name before the store is changed, then
 * announces the emoji.
 */
import type { CustomEmojiRecord } from "@/model/types/emojis";
import { badRequest, forbidden, found } from "../api_error";
import type { ChatServer } from "../chat_server";
import type { Form } from "../multipart";
import { mayInSystem } from "../permissions";
import { pictureReply, readPicture } from "../pictures";
import { addEmoji } from "../records";
import { Reply, RequestBody, takePage } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

export const EMOJI_NAME = /^[a-z0-9_+-]{1,64}$/;

/**
 * The spread makes a new array, so sorting leaves the store's own order alone. An empty term is
 * contained in every name and therefore selects all emojis.
 */
function findEmojis(store: Store, term: string): CustomEmojiRecord[] {
  return [...store.emojis.values()]
    .filter((emoji) => emoji.name.includes(term.toLowerCase()))
    .sort((a, b) => a.name.localeCompare(b.name));
}

function createEmoji({ store, events }: ChatServer, userId: string, form: Form): CustomEmojiRecord {
  if (!mayInSystem(store, userId, "create_emojis")) {
    throw forbidden();
  }
  const [draft = ""] = form.values("emoji");
  // The emoji arrives as text inside one form field; wrapping it in a RequestBody lets the usual
  // field readers parse it.
  const name = new RequestBody(Buffer.from(draft), "").fields().text("name");
  if (!EMOJI_NAME.test(name) || store.findEmoji(name)) {
    throw badRequest(`The name "${name}" can't be used, or is taken.`);
  }
  // readPicture runs before addEmoji is entered, so a picture that fails to read leaves nothing
  // stored.
  const emoji = addEmoji(
    store,
    { name, creatorId: userId, createAt: Date.now() },
    readPicture(form, "image"),
  );
  events.emojiAdded(emoji);
  return emoji;
}

export const emojiRoutes = routes({
  "POST /emoji": ({ server, userId, body }) => new Reply(createEmoji(server, userId, body.form()), {}, 201),
  "GET /emoji": ({ server, query }) => takePage(findEmojis(server.store, ""), query),
  "GET /emoji/autocomplete": ({ server, query }) => findEmojis(server.store, query.get("name") ?? ""),
  "POST /emoji/search": ({ server, body }) => findEmojis(server.store, body.fields().optionalText("term")),
  "GET /emoji/name/:name": ({ server, params }) => found(server.store.findEmoji(params.name), "emoji"),
  "GET /emoji/:emoji/image": ({ server, params }) =>
    pictureReply(found(server.store.pictures.get(params.emoji), "emoji")),
});
