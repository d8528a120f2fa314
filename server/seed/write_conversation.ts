/*
 * Turns a written conversation into posts of a channel, line by line and in order. Each line
 * carries marks, which decide whether it becomes a plain post, a system message, a poll, a berth
 * request or a report, and what is added once the post exists. The order matters, because replies
 * go to the latest post outside a thread, and links can only lead to posts that were named before.
 * In between, lines about readers set how far somebody has read, and members without such a line
 * have read everything.
 */
import type { ChannelRecord } from "@/model/types/channels";
import type { ReactionRecord } from "@/model/types/posts";
import { type BerthRequest, drawBerthRequest, findBerth } from "../berths";
import { drawPoll, type Poll } from "../polls";
import { describeReactions } from "../post_metadata";
import { type PostDraft, readChannel, writePost } from "../posting";
import { addFile, setPreference } from "../records";
import type { StoredPost } from "../store";
import { type Demo, who } from "./cast";
import { type Line, readConversation } from "./conversations";
import { readReport } from "./reports";
import { loadFile } from "./seed_files";

const REACTION_DELAY_MS = 90_000;
const EDIT_DELAY_MS = 60_000;

export function writeConversation(demo: Demo, channel: ChannelRecord, name: string): void {
  const { store, now } = demo;
  const readers = new Set(store.channelMembers.inRow(channel.id).keys());
  let rootId = "";
  for (const line of readConversation(name, now)) {
    if ("reader" in line) {
      const reader = who(demo, line.reader).id;
      // Asks the store again for the last post, as the conversation has added some by now. What
      // follows stays unread for this reader.
      readChannel(store, channel.id, reader, store.channel(channel.id).last_post_at);
      readers.delete(reader);
    } else {
      const post = writeLine(demo, channel.id, line, line.isReply ? rootId : "");
      // A reply leaves the root as it is, so several replies in a row share one thread.
      rootId = line.isReply ? rootId : post.id;
    }
  }
  for (const userId of readers) {
    readChannel(store, channel.id, userId, now);
  }
}

function writeLine(demo: Demo, channelId: string, line: Line, rootId: string): StoredPost {
  const { store, url } = demo;
  const { id: userId, username, notify_props } = who(demo, line.author);
  // The texts of all marks with one name. A mark without a text still counts, which is why some
  // checks look at the length.
  const texts = (mark: string) => line.marks.filter(({ name }) => name === mark).map(({ text }) => text);
  // A name that no earlier line has set becomes an empty text. The names are kept in the demo, so
  // a link can also lead into a conversation written before this one.
  const message = line.message
    .replaceAll("{server}", url)
    .replaceAll(/\{post (\S+)\}/g, (_, name) => demo.posts.get(name) ?? "");
  const draft: PostDraft = { channelId, userId, rootId, message };
  // Each file is a millisecond younger than the one before, which keeps their order.
  draft.fileIds = texts("file").map(
    (name, index) => addFile(store, loadFile(name), { userId, channelId }, line.time + index).id,
  );
  if (texts("me").length > 0) {
    // The props keep the text without the asterisks, so they have to be set before the message
    // changes.
    draft.type = "me";
    draft.props = { message: draft.message };
    draft.message = `*${draft.message}*`;
  }
  if (texts("joined").length > 0) {
    draft.type = "system_join_channel";
    draft.props = { username };
    draft.message = `${username} joined the channel.`;
  }
  if (texts("automatic").length > 0) {
    draft.type = "system_auto_responder";
    draft.message = notify_props?.auto_responder_message ?? "";
  }
  const poll = readPoll(demo, texts("poll")[0], texts("votes")[0]);
  const request = readBerthRequest(demo, texts("berth")[0], texts("confirmed")[0], texts("refused")[0]);
  const [report] = texts("report");
  // At most one of the three is used, the poll first. Its props replace those that a mark above
  // has set.
  if (poll) {
    draft.props = { attachments: [drawPoll(poll)] };
  } else if (request) {
    draft.props = { attachments: [drawBerthRequest(request)] };
  } else if (report) {
    draft.props = readReport(report, url);
  }
  const { post } = writePost(store, draft, line.time);
  // Polls and requests are filed under the id of their post, so this has to wait until the post is
  // written.
  if (poll) {
    store.polls.set(post.id, poll);
  }
  if (request) {
    store.berthRequests.set(post.id, request);
  }
  for (const name of texts("name")) {
    const team = store.team(store.channel(channelId).team_id);
    demo.posts.set(name, `${url}/${team.name}/pl/${post.id}`);
  }
  if (texts("flag").length > 0) {
    setPreference(store, who(demo, "mara").id, "flagged_post", post.id);
  }
  const reactions = texts("react").flatMap((text) => readReactions(demo, post, text));
  // The store gets a finished copy in place of the post that writePost returned. An edited post
  // counts as changed a minute after it was sent, any other has 0.
  const finished = {
    ...post,
    ...describeReactions(store, post.metadata, reactions),
    is_pinned: texts("pin").length > 0,
    edit_at: texts("edited").length > 0 ? post.create_at + EDIT_DELAY_MS : 0,
  };
  store.posts.set(post.id, finished);
  return finished;
}

/** "tada ines hana": Ines and Hana reacted with "tada". */
function readReactions(demo: Demo, post: StoredPost, text: string): ReactionRecord[] {
  const [emojiName = "", ...names] = text.split(" ");
  // The reactions come 90 seconds apart: in the example above, Ines reacts after 90 seconds and
  // Hana after 180.
  return names.map((name, index) => ({
    user_id: who(demo, name).id,
    post_id: post.id,
    emoji_name: emojiName,
    create_at: post.create_at + (index + 1) * REACTION_DELAY_MS,
  }));
}

function readPoll(demo: Demo, text?: string, votes?: string): Poll | undefined {
  if (!text) {
    return undefined;
  }
  // "Tea or coffee? | Tea | Coffee" with the votes "ines=0 hana=1" gives Ines tea and Hana coffee,
  // as answers count from 0. If a name comes twice, the later vote stands.
  const [question = "", ...answers] = text.split(" | ");
  const chosen = (votes?.split(" ") ?? []).map((vote): [string, string] => {
    const [name = "", index = ""] = vote.split("=");
    return [who(demo, name).username, answers[Number(index)] ?? ""];
  });
  return { question, answers, isSecret: false, votes: new Map(chosen) };
}

function readBerthRequest(
  demo: Demo,
  text?: string,
  confirmedBy?: string,
  refusal?: string,
): BerthRequest | undefined {
  if (!text) {
    return undefined;
  }
  // The parts have a fixed order, and the last ones may be left out. Without a helper nobody is
  // looked up.
  const [boat = "", length = "", arrival = "", contact = "", helper, notes = ""] = text.split(" | ");
  const [refusedBy, reason = ""] = refusal?.split(" | ") ?? [];
  // A confirmation goes before a refusal if a line has both. With neither, the request stays
  // undecided.
  const by = confirmedBy ?? refusedBy;
  return {
    boat,
    length: Number(length),
    arrival,
    contact,
    helper: helper ? who(demo, helper).username : "",
    notes,
    berth: findBerth(Number(length)) ?? "",
    decision: by ? { isConfirmed: by === confirmedBy, by: who(demo, by).username, reason } : undefined,
  };
}
