/*
 * Plays a poll and a berth request through a running server as one signed-in user, and checks the
 * list of commands. Requests go out over HTTP, while dialogs and changed posts come back as live
 * events, so the helpers pair the two: `open` sends and waits for the dialog, `submit` fills it
 * in, `act` presses a button and `hearPost` waits for the post. Server, channel and connection are
 * shared by the tests, and nothing is reset between them.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { CommandRecord, InteractiveDialogRecord } from "@/model/types/integrations";
import type { PostRecord } from "@/model/types/posts";
import type { TeamRecord } from "@/model/types/teams";
import { DEMO_PASSWORD } from "./seed/demo";
import { type RunningServer, startServer } from "./start";
import { TestClient } from "./test_client";

let server: RunningServer;
let mara: TestClient;
let channelId: string;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  mara = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
  channelId = (await mara.createChannel("pier")).id;
  // Connecting comes last, so the events of creating the channel are past and cannot be taken for
  // those under test.
  await mara.connect();
});

afterAll(() => server.close());

/** The dialog that a command or a button opens. */
async function open(path: string, body: object): Promise<InteractiveDialogRecord["dialog"]> {
  const { body: opened } = await mara.send<{ trigger_id: string }>("POST", path, body);
  const record: InteractiveDialogRecord = JSON.parse((await mara.hear("open_dialog")).data.dialog ?? "");
  // The answer and the event arrive by separate ways; equal ids prove that this dialog belongs to
  // this request.
  expect(record.trigger_id).toBe(opened.trigger_id);
  return record.dialog;
}

const run = (command: string) => open("/commands/execute", { command, channel_id: channelId });

async function submit({ callback_id, state }: InteractiveDialogRecord["dialog"], submission: object) {
  const filled = { callback_id, state, submission, channel_id: channelId };
  // An empty object means that the dialog was accepted; otherwise `errors` names the fields.
  return (await mara.send("POST", "/actions/dialogs/submit", filled)).body;
}

const hearPost = async (event: string): Promise<PostRecord> =>
  JSON.parse((await mara.hear(event)).data.post ?? "");

const act = (post: PostRecord, action: string, option = "", cookie?: string) =>
  mara.send("POST", `/posts/${post.id}/actions/${action}`, { selected_option: option, cookie });

test("a poll: from the command over the dialog to the votes", async () => {
  const dialog = await run("/poll Where to?");
  expect(dialog.elements?.[0]?.default).toBe("Where to?");
  const question = "Where to?";
  // A single answer is refused; with two, one on each line, the same dialog is accepted.
  expect(await submit(dialog, { question, answers: "Bakery", names: null })).toEqual({
    errors: { answers: expect.any(String) },
  });
  expect(await submit(dialog, { question, answers: "Bakery\nPier", names: null })).toEqual({});

  const poll = await hearPost("posted");
  // The field at index 1 shows who chose `vote1`. Each call waits for an edit of the post, so it
  // has to follow a press.
  const countVotes = async () => (await hearPost("post_edited")).props?.attachments?.[0]?.fields?.[1]?.value;
  await act(poll, "vote1");
  expect(await countVotes()).toBe("@maralindqvist");
  const notice = await hearPost("ephemeral_message");
  const [undo] = notice.props?.attachments?.[0]?.actions ?? [];
  // The undo button sits in the notice and not in the poll, and its cookie goes back with the
  // press.
  await act(notice, undo?.id ?? "", "", undo?.cookie);
  expect(await countVotes()).toBe("–");
});

test("a berth: a dialog with every kind of field, checked, and a post that answers", async () => {
  const dialog = await run("/berth Ariel");
  // The most specific name wins: the subtype, then the source of a menu's choices, then the plain
  // type. In a set, order and repeats do not matter.
  const kinds = dialog.elements?.map((each) => each.subtype ?? each.data_source ?? each.type);
  expect(new Set(kinds)).toEqual(
    new Set(["text", "number", "email", "tel", "url", "select", "users", "channels", "textarea"]),
  );
  const filled = { boat: "Ariel", length: 11, email: "a@b.test", arrival: "Tonight", helper: mara.userId };
  // Each refusal changes one field of an otherwise valid form, so the error can only be about that
  // field.
  expect(await submit(dialog, { ...filled, length: 90 })).toEqual({ errors: { length: expect.any(String) } });
  expect(await submit(dialog, { ...filled, channel: "elsewhere" })).toMatchObject({
    errors: { channel: {} },
  });
  expect(await submit(dialog, filled)).toEqual({});
  const asked = await hearPost("posted");
  // The form that was just accepted now fails on the boat, as its first request still stands.
  expect(await submit(dialog, filled)).toEqual({ errors: { boat: expect.any(String) } });

  await act(asked, "berth", "Berth 7");
  const [offer] = (await hearPost("post_edited")).props?.attachments ?? [];
  expect(offer?.actions?.[0]).toMatchObject({ default_option: "Berth 7" });
  const refusal = await open(`/posts/${asked.id}/actions/refuse`, {});
  expect(await submit(refusal, { reason: "Too late" })).toEqual({});
  const [answer] = (await hearPost("post_edited")).props?.attachments ?? [];
  expect(answer).toMatchObject({ color: "danger", text: expect.stringContaining("Too late"), actions: [] });
  // The refusal has taken the buttons away, and a late press gets 400.
  expect(await act(asked, "confirm")).toMatchObject({ status: 400 });
});

test("commands are listed as people type them, and an unknown one is refused", async () => {
  const [team] = await mara.get<[TeamRecord]>("/users/me/teams");
  const commands = await mara.get<CommandRecord[]>(`/teams/${team.id}/commands/autocomplete`);
  expect(commands).toContainEqual(
    expect.objectContaining({ trigger: "berth", auto_complete_hint: "[boat]" }),
  );
  const answer = await mara.send("POST", "/commands/execute", { command: "/dance", channel_id: channelId });
  expect(answer).toMatchObject({ status: 404, body: { message: expect.stringContaining("/dance") } });
});
