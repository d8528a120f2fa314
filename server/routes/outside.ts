/*
 * Handles contacts across the organisation's border and the rules each user sets for chatting with
 * them. Rules are stored per pair, under the user who set them and then the other person, so two
 * people can hold different rules about each other. Changes of choice go through changeRule, while
 * the presence switch writes to the store and sends its event here.
 */
import { type AccessChoice, changeRule, describeRule, partnerId } from "../access_rules";
import { badRequest, notFound } from "../api_error";
import { profile, readableChannel } from "../permissions";
import { OK } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

const CONTACTS_PER_PAGE = 5;
const CHOICES: readonly AccessChoice[] = ["once", "never", "ignore", "block"];

/**
 * Builds new records on each call, so the caller may sort the array in place.
 */
function addressBook(store: Store) {
  return [...store.outsiders].map(([id, organization]) => {
    const { first_name, last_name, email } = store.user(id);
    return { id, first_name, last_name, email, organization, delete_at: 0 };
  });
}

/** People from outside the organisation: the address book, and the rules for chatting with them. */
export const outsideRoutes = routes({
  "GET /users/:self/teams/apps": ({ server, userId }) => {
    const contacts = server.quirks.offerAddressBook;
    return [...server.store.teamMembers.inColumn(userId).keys()].map((id) => ({ team_id: id, contacts }));
  },
  "GET /users/me/contacts/settings": ({ userId }) => {
    return { user_id: userId, sort_by: "last_name", group_by_organization: 0 };
  },
  "GET /users/me/contacts": ({ server, query }) => {
    const field = query.get("sort_by") === "fn" ? "first_name" : "last_name";
    const records = addressBook(server.store).sort((a, b) => a[field].localeCompare(b[field]));
    return { records, new_data: true };
  },
  "GET /users/:self/contacts/outside": ({ server: { store }, userId, query }) => {
    // A missing key or one that isn't a number starts at the beginning.
    const start = Number(query.get("last_key")) || 0;
    const end = start + CONTACTS_PER_PAGE;
    const isOutside = store.outsiders.has(userId);
    // Keeps those on the other side from the user: insiders see outsiders and the reverse. The
    // user drops out too, being on their own side.
    const ids = [...store.credentials.keys()].filter((id) => store.outsiders.has(id) !== isOutside);
    // With 12 ids the keys returned are "5", "10" and then an empty one, which ends the paging.
    // Exactly 10 ids end after the second page, without an empty third.
    return {
      records: ids.slice(start, end).map((id) => profile(store.user(id))),
      last_key: end < ids.length ? String(end) : "",
    };
  },

  "POST /users/me/rules/ids": ({ server, userId, body }) => {
    // Repeated ids are described once, in the order of their first appearance.
    return [...new Set(body.texts())].flatMap((id) => describeRule(server.store, userId, id));
  },
  "PUT /users/me/rules": ({ server, userId, body }) => {
    const fields = body.fields();
    const choice = CHOICES.find((each) => each === fields.text("rule"));
    const ignoredFor = Number(fields.optionalText("ignorefor") || 0);
    // Text such as "abc" becomes NaN and is refused here like "1.5"; a missing duration counts as
    // 0.
    if (!choice || !Number.isInteger(ignoredFor)) {
      throw badRequest("The rule is none that can be chosen.");
    }
    const otherId = fields.text("otherUserId");
    // The user found is not used; the lookup stands before changeRule so that a failure stops the
    // rule from being written.
    server.store.user(otherId);
    changeRule(server, userId, otherId, {
      choice,
      sharesPresence: fields.optionalText("presence") === "yes",
      ignoredFrom: Date.now(),
      ignoredFor,
      ignoredUnit: fields.optionalText("ignoretype") === "days" ? "days" : "hours",
    });
    return OK;
  },
  "PUT /users/me/rules/presence": ({ server: { store, events }, userId, body }) => {
    const fields = body.fields();
    const id = fields.text("id");
    // The client knows only the rule's id, while the store is keyed by person, so the user's own
    // row is scanned. Someone else's rule is therefore not found. The empty array keeps the
    // destructuring from failing when nothing matches.
    const [otherId, rule] = [...store.accessRules.inRow(userId)].find(([, each]) => each.id === id) ?? [];
    if (!otherId || !rule) {
      throw notFound("rule");
    }
    const sharesPresence = fields.text("presence") === "1";
    // Replaces the rule with a copy that differs in this one field, leaving the choice and any
    // ignore period as they were.
    store.accessRules.set(userId, otherId, { ...rule, sharesPresence });
    events.outsidePresenceChanged(userId, otherId, sharesPresence ? 1 : 0);
    return { outside_user_id: otherId, presence: sharesPresence ? 1 : 0 };
  },
  // "Accept once" ends with the conversation: the next chat is asked about again.
  "PUT /channels/:channel/leave": ({ server, userId, params }) => {
    const channel = readableChannel(server.store, userId, params.channel);
    const otherId = partnerId(channel, userId);
    // It is the leaver's own rule that is looked up, not the partner's. Other channels and choices
    // are left unchanged and still answer OK.
    if (channel.type === "E" && server.store.accessRules.get(userId, otherId)?.choice === "once") {
      changeRule(server, userId, otherId, { choice: "" });
    }
    return OK;
  },
});
