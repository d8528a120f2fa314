import type { DialogElementRecord, InteractiveDialogRecord } from "@/model/types/integrations";
import type { AttachmentActionRecord, MessageAttachmentRecord } from "@/model/types/posts";
import { badRequest } from "./api_error";
import type { ChatServer } from "./chat_server";
import { publishEphemeral, publishPost, revisePost } from "./posting";
import { randomId } from "./random";
import type { Fields } from "./request";
import type { StoredPost } from "./store";

export const POLL_BOT = "harbourmaster";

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

export function drawPoll({ question, answers, isSecret, votes }: Poll): MessageAttachmentRecord {
  const fields = answers.map((answer) => {
    const voters = [...votes].filter(([, chosen]) => chosen === answer).map(([username]) => `@${username}`);
    return { title: answer, value: isSecret ? String(voters.length) : voters.join(" ") || "–", short: true };
  });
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

function findBot({ store }: ChatServer): string {
  return store.findUserByName(POLL_BOT)?.id ?? "";
}

/** Clients match the dialog with the trigger id of the answer, whichever comes first. */
function openDialog(server: ChatServer, userId: string, dialog: InteractiveDialogRecord["dialog"]) {
  const triggerId = randomId();
  const record: InteractiveDialogRecord = { url: `${server.url}/polls`, trigger_id: triggerId, dialog };
  server.events.dialogOpened(userId, record);
  return { trigger_id: triggerId };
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

function updatePoll({ store, events }: ChatServer, post: StoredPost, poll: Poll): void {
  store.polls.set(post.id, poll);
  const props = { ...post.props, attachments: [drawPoll(poll)] };
  events.postEdited(revisePost(store, post, { props }));
}

/** Takes a filled-in dialog; what is wrong with it goes back by the names of its fields. */
export function submitDialog(
  server: ChatServer,
  userId: string,
  fields: Fields,
): { errors?: Record<string, string> } {
  if (fields.flag("cancelled")) {
    return {};
  }
  const submission = fields.fields("submission");
  const state = fields.optionalText("state");
  switch (fields.text("callback_id")) {
    case "poll": {
      const answers = submission
        .optionalText("answers")
        .split("\n")
        .map((answer) => answer.trim())
        .filter(Boolean);
      const distinct = [...new Set(answers)];
      if (distinct.length < 2 || distinct.length > MAX_ANSWERS) {
        return { errors: { answers: `Write between 2 and ${MAX_ANSWERS} answers, each on its own line.` } };
      }
      const isSecret = submission.optionalText("names") === "secret";
      const poll = { question: submission.text("question"), answers: distinct, isSecret, votes: new Map() };
      const post = publishPost(server, {
        userId: findBot(server),
        channelId: fields.text("channel_id"),
        rootId: state,
        message: `@${server.store.user(userId).username} asks:`,
        props: { attachments: [drawPoll(poll)] },
      });
      server.store.polls.set(post.id, poll);
      return {};
    }
    case "answer": {
      const poll = server.store.polls.get(state);
      const answer = submission.text("answer").trim();
      if (!poll || poll.answers.length >= MAX_ANSWERS || poll.answers.includes(answer)) {
        return { errors: { answer: "This answer can't be added." } };
      }
      updatePoll(server, server.store.post(state), { ...poll, answers: [...poll.answers, answer] });
      return {};
    }
    default:
      throw badRequest("This dialog is not known.");
  }
}

/** What happens when somebody presses a button of a poll or chooses from one of its menus. */
export function actOnPoll(
  server: ChatServer,
  userId: string,
  post: StoredPost,
  actionId: string,
  option: string,
) {
  const poll = server.store.polls.get(post.id);
  if (!poll) {
    throw badRequest("This post has no actions.");
  }
  if (actionId === "add") {
    return openAnswerDialog(server, userId, post.id);
  }
  if (actionId === "remind") {
    const { username } = server.store.user(option);
    const message = `@${username}, your vote is still missing: **${poll.question}**`;
    const rootId = post.root_id || post.id;
    publishPost(server, { userId: findBot(server), channelId: post.channel_id, rootId, message });
    return {};
  }
  const answer = actionId === "choose" ? option : poll.answers[Number(actionId.replace("vote", ""))];
  if (answer === undefined || !poll.answers.includes(answer)) {
    throw badRequest("There is no such answer.");
  }
  updatePoll(server, post, {
    ...poll,
    votes: new Map(poll.votes).set(server.store.user(userId).username, answer),
  });
  publishEphemeral(server, userId, post.channel_id, `You voted for **${answer}**.`, { rootId: post.root_id });
  return {};
}
