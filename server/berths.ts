/*
 * Takes a boat's wish for a berth from the dialog to the decision. openBerthDialog shows the form;
 * askForBerth checks what was filled in, lets the bot post it and stores the request under the id
 * of that post. actOnBerth and refuseBerth later find it by this id and change it through
 * updateRequest, which draws the attachment anew so that post and stored request agree. Once a
 * decision is stored, updateRequest accepts no further change.
 */
import type { DialogElementRecord } from "@/model/types/integrations";
import type { AttachmentActionRecord, MessageAttachmentRecord } from "@/model/types/posts";
import { badRequest } from "./api_error";
import type { ChatServer } from "./chat_server";
import {
  type ActionAnswer,
  type DialogAnswer,
  type FilledDialog,
  findBot,
  openDialog,
  type PostAction,
} from "./integrations";
import { requireMember } from "./permissions";
import { publishPost, rewritePost } from "./posting";
import type { StoredPost } from "./store";

/** A boat that wants to stay in the harbour, and what the crew has made of it. */
export interface BerthRequest {
  boat: string;
  /** In metres. */
  length: number;
  arrival: string;
  /**
   * Holds the e-mail address, telephone number and page that were given, one to a line.
   */
  contact: string;
  /** Who takes the lines. */
  helper: string;
  notes: string;
  /**
   * A key of BERTHS. It starts as the smallest that fits and can be changed until there is a
   * decision.
   */
  berth: string;
  /**
   * Missing while the boat waits. That it exists closes the request, whichever way it went; a
   * confirmation has an empty reason.
   */
  decision?: { isConfirmed: boolean; by: string; reason: string };
}

/** The longest boat that fits, in metres. */
const BERTHS = new Map([
  ["Berth 4", 9],
  ["Berth 5", 12],
  ["Berth 7", 16],
  ["Berth 11", 24],
]);
const LONGEST = Math.max(...BERTHS.values());

const ARRIVALS = ["With the next high water", "Tonight", "Tomorrow morning"];

function fittingBerths(length: number): [string, number][] {
  // The result keeps the order of BERTHS, which must run from the shortest to the longest, because
  // findBerth takes the first entry as the smallest.
  return [...BERTHS].filter(([, longest]) => longest >= length);
}

/** The smallest berth for a boat, if there is one. */
export function findBerth(length: number): string | undefined {
  // A length of 10 rules out Berth 4 and gives Berth 5, exactly 12 still gives Berth 5, and 25
  // gives undefined. Zero would give Berth 4, so the lower limit is up to the caller.
  return fittingBerths(length)[0]?.[0];
}

export function drawBerthRequest(request: BerthRequest): MessageAttachmentRecord {
  const { boat, length, arrival, contact, helper, notes, berth, decision } = request;
  // The ids are the ones actOnBerth switches on, so both have to change together. The buttons and
  // menus are shown only while there is no decision.
  const actions: AttachmentActionRecord[] = [
    {
      id: "berth",
      name: "Choose a berth",
      type: "select",
      options: fittingBerths(length).map(([name, longest]) => ({
        text: `${name}, up to ${longest} m`,
        value: name,
      })),
      default_option: berth,
    },
    { id: "confirm", name: "Confirm :anchor:", type: "button" },
    { id: "refuse", name: "Refuse", type: "button" },
    { id: "tell", name: "Tell another channel", type: "select", data_source: "channels" },
  ];
  // Without a decision this already says there is no room, but the text is then taken from the
  // notes instead.
  const answer = decision?.isConfirmed ? `**${berth}** is yours` : "There is no room";
  // The colour has three states: waiting, confirmed and refused. Trimming removes the blank that
  // an empty reason leaves at the end.
  return {
    color: decision ? (decision.isConfirmed ? "good" : "danger") : "warning",
    title: boat,
    text: decision ? `${answer}, says @${decision.by}. ${decision.reason}`.trim() : notes,
    fields: [
      { title: "Length", value: `${length} m`, short: true },
      { title: "Arrives", value: arrival, short: true },
      { title: "Skipper", value: contact, short: true },
      { title: "Takes the lines", value: helper ? `@${helper}` : "–", short: true },
    ],
    actions: decision ? [] : actions,
  };
}

/**
 * askForBerth reads the answers by these names and uses some of them as keys of its errors, so a
 * name can't be changed here alone.
 */
const ELEMENTS: DialogElementRecord[] = [
  { display_name: "Boat", name: "boat", type: "text", placeholder: "Petrel", min_length: 2, max_length: 30 },
  {
    display_name: "Length in metres",
    name: "length",
    type: "text",
    subtype: "number",
    help_text: `The longest berth has ${LONGEST}.`,
  },
  { display_name: "The skipper's e-mail address", name: "email", type: "text", subtype: "email" },
  { display_name: "Telephone", name: "telephone", type: "text", subtype: "tel", optional: true },
  {
    display_name: "The boat's page",
    name: "page",
    type: "text",
    subtype: "url",
    placeholder: "https://",
    optional: true,
  },
  {
    display_name: "Arrives",
    name: "arrival",
    type: "select",
    placeholder: "Choose a time",
    options: ARRIVALS.map((text) => ({ text, value: text })),
  },
  {
    display_name: "Who takes the lines?",
    name: "helper",
    type: "select",
    data_source: "users",
    optional: true,
  },
  {
    display_name: "Ask in another channel",
    name: "channel",
    type: "select",
    data_source: "channels",
    optional: true,
  },
  {
    display_name: "Anything else?",
    name: "notes",
    type: "textarea",
    help_text: "Dogs, deep keels, people who snore.",
    max_length: 300,
    optional: true,
  },
];

export function openBerthDialog(
  server: ChatServer,
  userId: string,
  boat: string,
  rootId: string,
): ActionAnswer {
  // The state carries the id of the thread's root along with the dialog. Only a copy of the boat's
  // element gets the default, since ELEMENTS is shared by everybody who opens the dialog.
  return openDialog(server, userId, {
    callback_id: "berth",
    state: rootId,
    title: "Ask for a berth",
    submit_label: "Ask",
    notify_on_cancel: true,
    elements: ELEMENTS.map((element) => (element.name === "boat" ? { ...element, default: boat } : element)),
  });
}

export function askForBerth(server: ChatServer, dialog: FilledDialog): DialogAnswer {
  const { store } = server;
  const { userId, post: root, submission } = dialog;
  // Trimming makes a field of blanks count as empty, which matters for the fallbacks below.
  const read = (name: string) => submission.optionalText(name).trim();
  const boat = read("boat");
  const length = submission.number("length", 0);
  const berth = findBerth(length);
  const channelId = read("channel") || dialog.channelId;
  // A boat that has had its answer may ask again. Names are compared exactly, so "Petrel" and
  // "petrel" are two boats.
  const isWaiting = [...store.berthRequests.values()].some((each) => each.boat === boat && !each.decision);
  // Problems are collected rather than thrown, so one answer can name several fields. Spreading
  // false adds no key, which leaves the object empty when all is well. A length of 0.5 has a berth
  // but fails the lower limit, while 30 has no berth.
  const errors = {
    ...(isWaiting && { boat: `The ${boat} is already waiting for an answer.` }),
    ...((!berth || length < 1) && { length: `We have room for boats of 1 to ${LONGEST} metres.` }),
    ...(!store.channelMembers.get(channelId, userId) && { channel: "You are not a member of this channel." }),
  };
  // A missing berth has already put an entry into errors; testing it again tells the type checker
  // that berth is a string from here on.
  if (!berth || Object.keys(errors).length > 0) {
    return { errors };
  }
  const request: BerthRequest = {
    boat,
    length,
    berth,
    arrival: read("arrival"),
    contact: ["email", "telephone", "page"].map(read).filter(Boolean).join("\n"),
    helper: store.users.get(read("helper"))?.username ?? "",
    notes: read("notes"),
  };
  // The post joins the thread only if the root is in the same channel. With another channel chosen
  // it stands by itself, as a reply can't hang from a post elsewhere.
  const asked = publishPost(server, {
    userId: findBot(server),
    channelId,
    rootId: root?.channel_id === channelId ? root.id : "",
    message: `@${store.user(userId).username} asks for a berth:`,
    props: { attachments: [drawBerthRequest(request)] },
  });
  // Comes after publishing because the key is the id of the new post.
  store.berthRequests.set(asked.id, request);
  return {};
}

function updateRequest(
  { store, events }: ChatServer,
  post: StoredPost | undefined,
  changes: Partial<BerthRequest>,
): void {
  // No post, a post without a request and a request already decided all end in the same refusal.
  // This also stops the later of two people who decide about one boat.
  const request = post && store.berthRequests.get(post.id);
  if (!request || request.decision) {
    throw badRequest("This boat has its answer already.");
  }
  const changed = { ...request, ...changes };
  store.berthRequests.set(post.id, changed);
  // Other props of the post survive; the attachments are replaced whole, and after a decision they
  // come without actions.
  const props = { ...post.props, attachments: [drawBerthRequest(changed)] };
  events.postEdited(rewritePost(store, post, { props }));
}

export function refuseBerth(server: ChatServer, { userId, post, submission }: FilledDialog): DialogAnswer {
  const by = server.store.user(userId).username;
  const reason = submission.optionalText("reason");
  // Somebody may have confirmed the boat while this dialog was open; updateRequest then throws and
  // the earlier decision stands.
  updateRequest(server, post, { decision: { isConfirmed: false, by, reason } });
  return {};
}

export function actOnBerth(server: ChatServer, { userId, post, id, option }: PostAction): ActionAnswer {
  const { store, url } = server;
  const by = store.user(userId).username;
  switch (id) {
    case "berth":
      if (!BERTHS.has(option)) {
        throw badRequest("There is no such berth.");
      }
      // The boat goes on waiting: this changes the proposed berth and sets no decision.
      updateRequest(server, post, { berth: option });
      return {};
    case "confirm":
      updateRequest(server, post, { decision: { isConfirmed: true, by, reason: "" } });
      return {};
    case "refuse":
      // Nothing is decided yet. The request stays open until refuseBerth receives the filled
      // dialog, so cancelling leaves it as it was.
      return openDialog(server, userId, {
        callback_id: "refusal",
        title: "Refuse the boat",
        submit_label: "Refuse",
        state: post.id,
        elements: [{ display_name: "Reason", name: "reason", type: "textarea", max_length: 200 }],
      });
    case "tell": {
      // The bot is the author of the message, so the membership of the person who asked for it has
      // to be checked here, before anything is posted.
      requireMember(store, userId, option);
      const team = store.teams.get(store.channel(option).team_id);
      const message = `@${by} wants you to see this: ${url}/${team?.name}/pl/${post.id}`;
      publishPost(server, { userId: findBot(server), channelId: option, message });
      return {};
    }
    default:
      throw badRequest("There is no such action.");
  }
}
