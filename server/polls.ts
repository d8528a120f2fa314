/*
 * Runs polls that live in posts: a dialog asks for question and answers, a bot publishes the poll,
 * and presses of its buttons change it. The poll itself is kept in the store under the id of its
 * post, while the post shows a drawing of it. Each change therefore replaces the stored poll and
 * redraws the attachment. Polls are copied rather than altered in place.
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
import { publishEphemeral, publishPost, rewritePost } from "./posting";
import type { StoredPost } from "./store";

const MAX_ANSWERS = 8;
/** With more answers than this, people choose from a menu instead of pressing a button. */
const MAX_BUTTONS = 3;

export interface Poll {
  question: string;
  answers: string[];
  isSecret: boolean;
  /** The answer that each voter chose, by the voter's username. */
  votes: ReadonlyMap<string, string>;
}

/**
 * Draws the whole poll anew from its data, so it is called after every change. With "Tea" chosen
 * by two voters, its field shows both names, or just "2" if the poll is secret.
 */
export function drawPoll({ question, answers, isSecret, votes }: Poll): MessageAttachmentRecord {
  const fields = answers.map((answer) => {
    const voters = [...votes].filter(([, chosen]) => chosen === answer).map(([username]) => `@${username}`);
    // A secret poll shows "0" for an answer without votes, an open one a dash, since joining no
    // names gives an empty text.
    return { title: answer, value: isSecret ? String(voters.length) : voters.join(" ") || "–", short: true };
  });
  // Button ids hold the position of the answer, `vote0` for the first, and `actOnPoll` turns it
  // back into the text. The menu sends the text itself.
  const voting: AttachmentActionRecord[] =
    answers.length > MAX_BUTTONS
      ? [
          {
            id: "choose",
            name: "Choose an answer",
            type: "select",
            options: answers.map((text) => ({ text, value: text })),
          },
        ]
      : answers.map((name, index) => ({ id: `vote${index}`, name, type: "button" }));
  return {
    color: "good",
    title: question,
    text: votes.size === 1 ? "1 vote so far" : `${votes.size} votes so far`,
    fields,
    actions: [
      ...voting,
      { id: "remind", name: "Remind somebody", type: "select", data_source: "users" },
      { id: "add", name: "Add an answer", type: "button" },
    ],
  };
}

export function openPollDialog(server: ChatServer, userId: string, question: string, rootId: string) {
  const elements: DialogElementRecord[] = [
    {
      display_name: "Question",
      name: "question",
      type: "text",
      default: question,
      placeholder: "Where do we meet on Friday?",
      min_length: 3,
    },
    {
      display_name: "Answers",
      name: "answers",
      type: "textarea",
      placeholder: "One answer per line",
      help_text: `Between 2 and ${MAX_ANSWERS}.`,
    },
    {
      display_name: "Show the names of voters",
      name: "names",
      type: "select",
      optional: true,
      options: [
        { text: "Yes", value: "shown" },
        { text: "No, only numbers", value: "secret" },
      ],
    },
  ];
  // The dialog carries the id of the thread in `state`, since the poll has no post yet.
  const dialog = { callback_id: "poll", title: "New poll", submit_label: "Ask", state: rootId, elements };
  return openDialog(server, userId, dialog);
}

function openAnswerDialog(server: ChatServer, userId: string, postId: string) {
  const elements = [{ display_name: "Answer", name: "answer", type: "text", max_length: 60 }];
  const dialog = {
    callback_id: "answer",
    title: "Add an answer",
    submit_label: "Add",
    state: postId,
    elements,
  };
  return openDialog(server, userId, dialog);
}

/**
 * Both the stored poll and its drawing change here, so they can't drift apart. Other props of the
 * post are kept.
 */
function updatePoll({ store, events }: ChatServer, post: StoredPost, poll: Poll): void {
  store.polls.set(post.id, poll);
  const props = { ...post.props, attachments: [drawPoll(poll)] };
  events.postEdited(rewritePost(store, post, { props }));
}

export function askPoll(
  server: ChatServer,
  { userId, channelId, post: root, submission }: FilledDialog,
): DialogAnswer {
  const lines = submission.optionalText("answers").split("\n");
  // Lines are trimmed before empty and repeated ones go, so "Tea", " Tea " and a blank line make
  // one answer. Capitals still make a difference.
  const answers = [...new Set(lines.map((line) => line.trim()).filter(Boolean))];
  if (answers.length < 2 || answers.length > MAX_ANSWERS) {
    return { errors: { answers: `Write between 2 and ${MAX_ANSWERS} answers, each on its own line.` } };
  }
  // Names are shown unless numbers were asked for, also when nothing was chosen.
  const isSecret = submission.optionalText("names") === "secret";
  const poll = { question: submission.text("question"), answers, isSecret, votes: new Map() };
  const post = publishPost(server, {
    userId: findBot(server),
    channelId,
    rootId: root?.id,
    message: `@${server.store.user(userId).username} asks:`,
    props: { attachments: [drawPoll(poll)] },
  });
  // The poll is filed under the id of its post, which exists only once the post is published.
  server.store.polls.set(post.id, poll);
  return {};
}

export function addAnswer(server: ChatServer, { post, submission }: FilledDialog): DialogAnswer {
  const poll = post && server.store.polls.get(post.id);
  const answer = submission.text("answer").trim();
  // The limit is checked on submission, because others may have added answers while this dialog
  // was open. A repeated answer would share its votes with the first.
  if (!poll || poll.answers.length >= MAX_ANSWERS || poll.answers.includes(answer)) {
    return { errors: { answer: "This answer can't be added." } };
  }
  // New answers go to the end, so the positions in existing button ids stay right. A fourth answer
  // turns the buttons into a menu.
  updatePoll(server, post, { ...poll, answers: [...poll.answers, answer] });
  return {};
}

/** Only the voter sees this notice, and no server keeps it: its button carries the id of the poll. */
function confirmVote(server: ChatServer, userId: string, post: StoredPost, answer: string): void {
  const action = { id: "retract", name: "Take it back", type: "button", cookie: post.id };
  publishEphemeral(server, userId, post.channel_id, `You voted for **${answer}**.`, {
    rootId: post.root_id,
    props: { attachments: [{ actions: [action] }] },
  });
}

export function actOnPoll(
  server: ChatServer,
  poll: Poll,
  { userId, post, id, option }: PostAction,
): ActionAnswer {
  const { username } = server.store.user(userId);
  // Votes are changed in a copy, and nothing counts until `updatePoll` stores it.
  const votes = new Map(poll.votes);
  switch (id) {
    case "add":
      return openAnswerDialog(server, userId, post.id);
    case "remind": {
      const message = `@${server.store.user(option).username}, your vote is still missing: **${poll.question}**`;
      // The reminder joins the thread that the poll is in, or starts one below the poll.
      const rootId = post.root_id || post.id;
      publishPost(server, { userId: findBot(server), channelId: post.channel_id, rootId, message });
      return {};
    }
    case "retract":
      votes.delete(username);
      updatePoll(server, post, { ...poll, votes });
      return {};
    default: {
      // The id "vote2" leads to `answers[2]`. An id that holds no valid position leads to
      // `undefined` and is refused below.
      const answer = id === "choose" ? option : poll.answers[Number(id.replace("vote", ""))];
      if (answer === undefined || !poll.answers.includes(answer)) {
        throw badRequest("There is no such answer.");
      }
      // Votes are kept by username, so a second vote replaces the first instead of adding to it.
      updatePoll(server, post, { ...poll, votes: votes.set(username, answer) });
      confirmVote(server, userId, post, answer);
      return {};
    }
  }
}
