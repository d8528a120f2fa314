/*
 * Changes user records on behalf of the people they describe. Changes go through updateUser, which
 * stamps the record, saves it and announces what the store gives back. patchProfile reads and
 * checks all fields before that call, so a refused one leaves the record untouched, and afterwards
 * it moves the status if automatic answers were switched on or off. stopAutoResponder clears the
 * same switch but leaves the status to its caller.
 */
import type { UserNotifyProps, UserRecord, UserTimezone } from "@/model/types/users";
import { badRequest } from "./api_error";
import type { ChatServer } from "./chat_server";
import { setStatus } from "./presence";
import type { Fields } from "./request";

/** Clients take a changed record only when it is newer than theirs. */
export function updateUser(
  { store, events }: ChatServer,
  userId: string,
  changes: Partial<UserRecord>,
): UserRecord {
  const user = store.user(userId);
  // Two changes within one millisecond still get different stamps: with 1000 stored and the clock
  // at 1000, the result is 1001. Standing last, it also overrides an update_at among the changes.
  const updated = { ...user, ...changes, update_at: Math.max(Date.now(), user.update_at + 1) };
  events.userUpdated(store.saveUser(updated));
  return updated;
}

/** What people write about themselves, and how long it may be. */
const TEXTS = [
  ["email", 128],
  ["first_name", 64],
  ["last_name", 64],
  ["nickname", 64],
  ["position", 128],
  ["locale", 5],
] as const;
const EMAIL = /^[^\s@]+@[^\s@]+$/;
const USERNAME = /^[a-z][a-z0-9._-]{2,63}$/;

function readTexts({ store }: ChatServer, user: UserRecord, fields: Fields): Partial<UserRecord> {
  // Starting from the whole record lets a field that was not sent keep its value, which then goes
  // through the same checks as a new one.
  const texts = { ...user };
  for (const [field, longest] of TEXTS) {
    texts[field] = fields.optionalText(field, user[field]);
    if (texts[field].length > longest) {
      throw badRequest(`"${texts[field]}" is longer than ${longest} characters.`);
    }
  }
  if (!EMAIL.test(texts.email)) {
    throw badRequest(`"${texts.email}" is not an e-mail address.`);
  }
  const username = fields.optionalText("username", user.username).toLowerCase();
  // The person's own name is exempt, since a client that sends the whole profile would otherwise
  // find it taken by themselves.
  if (username !== user.username && (!USERNAME.test(username) || store.findUserByName(username))) {
    throw badRequest(`The username "${username}" can't be used, or is taken.`);
  }
  return { ...texts, username };
}

function readTimezone(fields: Fields): UserTimezone {
  return {
    useAutomaticTimezone: fields.optionalText("useAutomaticTimezone") === "false" ? "false" : "true",
    automaticTimezone: fields.optionalText("automaticTimezone"),
    manualTimezone: fields.optionalText("manualTimezone"),
  };
}

/** The whole map is replaced: a client that leaves a choice out has lost it. */
function readNotifyProps(choices: Record<string, unknown>): Partial<UserNotifyProps> {
  // An empty map passes, as there is no value to object to.
  if (!Object.values(choices).every((value) => typeof value === "string")) {
    throw badRequest("Notification choices are texts.");
  }
  return choices;
}

const answersAutomatically = ({ notify_props }: UserRecord): boolean =>
  notify_props?.auto_responder_active === "true";

/** Takes what a person may change themselves; a client may send the whole profile. */
export function patchProfile(server: ChatServer, userId: string, fields: Fields): UserRecord {
  // Read before the update, because the comparison below needs the old setting.
  const user = server.store.user(userId);
  const patched = updateUser(server, userId, {
    ...readTexts(server, user, fields),
    ...(fields.has("timezone") && { timezone: readTimezone(fields.fields("timezone")) }),
    ...(fields.has("notify_props") && { notify_props: readNotifyProps(fields.record("notify_props")) }),
  });
  const isAway = answersAutomatically(patched);
  // Only a flip of the switch touches the status, so saving a profile with the switch unchanged
  // keeps the status the person has.
  if (isAway !== answersAutomatically(user)) {
    setStatus(server, userId, isAway ? "ooo" : "online", isAway);
  }
  return patched;
}

/** Whoever chooses a status is back, and answers by themselves. */
export function stopAutoResponder(server: ChatServer, userId: string): void {
  const user = server.store.user(userId);
  if (answersAutomatically(user)) {
    // The map is replaced as a whole, so the other choices have to be copied along.
    updateUser(server, userId, { notify_props: { ...user.notify_props, auto_responder_active: "false" } });
  }
}
