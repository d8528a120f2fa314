/*
 * Drives the whole app on a simulated phone against a running server, which is started once and
 * reset before each test. The tests work from both ends: on the phone they press, write and look
 * for what a person would, while the controls or a second signed-in client act for other people
 * and devices and tell which requests have come in. Most effects arrive some time later, so the
 * tests poll for them. The hooks fill the module's variables with one server and one phone at a
 * time, so the tests can't run side by side.
 */
import { readFile } from "node:fs/promises";
import { setTimeout as sleep } from "node:timers/promises";
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import type { ScreenOptions } from "@/components/navigator/navigator";
import type { ChannelMemberRecord } from "@/model/types/channels";
import type { PostRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { type ControlClient, createControlClient } from "../server/control_client";
import { DEMO_PASSWORD as PASSWORD } from "../server/seed/demo";
import { type RunningServer, startServer } from "../server/start";
import { TestClient } from "../server/test_client";
import { createPhone, type Phone } from "./phone";
import { sampleProps } from "./sample_props";

let server: RunningServer;
let controls: ControlClient;
let phone: Phone;

beforeAll(async () => {
  // Port 0 lets the system choose a free one, so the address is known only from server.url
  // afterwards.
  server = await startServer({ port: 0, controls: true });
  controls = createControlClient(server.url);
});

afterAll(() => server.close());

// The server is reset before the new phone exists, so no app is running while its data changes. A
// fresh phone has nothing of the last test's session, files or settings.
beforeEach(async () => {
  await controls.reset();
  phone = createPhone(server);
});

afterEach(async () => {
  // The errors are read while the phone still exists but judged after it is gone. Were they judged
  // first, a failure would skip throwAway and leave the phone to the next test.
  const errors = phone.errors();
  await phone.throwAway();
  expect(errors).toEqual([]);
});

/**
 * Starts the app itself, so what it should find at its start, such as another language, has to be
 * set on the device before. It ends once a message of the first channel is in sight; from then on
 * Boat Shed is open, which send relies on.
 */
async function signIn() {
  phone.start();
  await phone.write("Email or Username", "maralindqvist");
  await phone.write("Password", PASSWORD);
  await phone.press("button", "Sign in");
  await phone.find("text", /^She floats!/);
}

/**
 * The field is named after the open channel, so this works just while Boat Shed is shown. It
 * returns once the button is pressed; whether the message has arrived is for findSent to tell.
 */
async function send(message: string) {
  await phone.write("Write to Boat Shed", message);
  await phone.press("button", "Send");
}

/** As the server has it. */
async function findSent(message: string): Promise<PostRecord> {
  let post: PostRecord | undefined;
  await expect
    .poll(async () => {
      // The requests are asked for anew at each try, since the app sends in its own time. The text
      // has to match exactly and the first match wins, so a test that sends several messages gives
      // them different texts.
      const sent = await controls.requests({ method: "POST", path: "/posts" });
      post = sent.map(({ body }) => body as PostRecord).find((each) => each.message === message);
      return post;
    })
    .toBeDefined();
  // The poll has thrown by now if no post was found, which the compiler can't see.
  return post as PostRecord;
}

/** As soon as the app has saved what it knows. */
async function closeApp() {
  // The text waited for is the one that signIn has seen, so this needs a signed-in app. Without
  // the wait the app could be stopped before its data is written, and the next start would find
  // too little.
  phone.leave();
  await expect.poll(() => phone.keeps("She floats!")).toBe(true);
  phone.stop();
}

/** The name and the content of a post's first file, as the server gives them. */
async function readSentFile([id]: readonly string[] = []) {
  const { token } = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  const headers = { Authorization: `Bearer ${token}` };
  const answer = await fetch(`${server.url}/api/v4/files/${id}`, { headers });
  // The name stands percent-encoded behind filename*=UTF-8'', so that f%C3%BCr is decoded to für.
  // If the header is missing or has another form, the name is empty and the comparison in the test
  // fails.
  const [, name = ""] =
    /filename\*=UTF-8''([^;]+)/i.exec(answer.headers.get("Content-Disposition") ?? "") ?? [];
  return [decodeURIComponent(name), await answer.text()];
}

test("every screen opens", async () => {
  await signIn();
  const post = await controls.postAs("ottowexler", "provisions", "Rope is in.");
  const client = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  const user = await client.get<UserRecord>("/users/me");
  // The errors are checked after each screen and not just in afterEach, with the screen's name as
  // the message, so that a failure tells which one caused it.
  for (const [screen, passProps] of Object.entries(sampleProps(post, user))) {
    await phone.showScreen({ screen, passProps } as ScreenOptions);
    expect(phone.errors(), screen).toEqual([]);
  }
});

test("a message is sent, its answer arrives at once, and what was written without a network follows", async () => {
  await signIn();
  await send("Is the key there?");
  const { channel_id } = await findSent("Is the key there?");
  await controls.postAs("ottowexler", channel_id, "Under the third stone.");
  await phone.find("text", "Under the third stone.");
  // The second answer is posted while the phone is cut off, and only after the app has noticed
  // that. It can't have come over the old connection, so the app has to fetch what it missed when
  // the network is back.
  phone.device.network.switch(false);
  await phone.find("text", "No internet connection");
  await controls.postAs("ottowexler", channel_id, "Or the fourth.");
  phone.device.network.switch(true);
  await phone.find("text", "Or the fourth.");
});

test("a broken line is mended after a while", async () => {
  await signIn();
  await send("Is the key there?");
  const { channel_id } = await findSent("Is the key there?");
  await controls.dropSockets();
  await controls.postAs("ottowexler", channel_id, "Under the third stone.");
  // The answer was posted with no socket open, so it can't be pushed to the app. The phone's clock
  // is moved on by a minute at once, which sets off whatever the app has planned for reconnecting
  // without a real wait.
  phone.device.clock.pass(60_000);
  await phone.find("text", "Under the third stone.");
});

test("the keyboard covers nothing of what is being written, nor what is suggested for it", async () => {
  await signIn();
  phone.showKeyboard(300);
  // The room is measured to the lower edge of the window, which the keyboard of 300 covers. More
  // than 300 below an element therefore means that it stands clear above the keyboard.
  const roomBelow = async (role: string, name: string | RegExp) => (await phone.roomAround(role, name)).below;
  await expect.poll(() => roomBelow("textbox", "Write to Boat Shed")).toBeGreaterThan(300);
  await phone.write("Write to Boat Shed", "@tomas");
  // The ^ belongs to the first alternative alone: the name either begins with Tomas Okafor or has
  // tomasokafor anywhere in it.
  await expect.poll(() => roomBelow("button", /^Tomas Okafor|tomasokafor/)).toBeGreaterThan(300);
});

test("the keyboard suggests words for a message, and begins anew when that is sent", async () => {
  const TEXT = 1;
  await signIn();
  const keyboard = async () =>
    (await phone.keyboardOf("Write to Boat Shed")) ?? expect.fail("The app isn't open.");
  // The flags are compared as one whole number, so a further bit beside TEXT would fail the test.
  // It is checked again after sending, when the field has been emptied.
  await expect.poll(keyboard).toMatchObject({ flags: TEXT });
  // Read before sending, so that the later count can show that the keyboard was told of a change.
  const { changes } = await keyboard();
  await send("High water at six");
  await expect.poll(async () => (await keyboard()).changes).toBeGreaterThan(changes);
  await expect.poll(keyboard).toMatchObject({ flags: TEXT });
});

test("a linked message leaves the system's own bar free", async () => {
  await signIn();
  const { id } = await controls.postAs("ottowexler", "provisions", "Rope is in.");
  phone.openLink(`corvane://boathouse/pl/${id}`);
  const { below } = await phone.roomAround("button", "Jump to recent messages");
  expect(below).toBeGreaterThan(48);
});

test("who reads from right to left finds the channels on the side from which they come", async () => {
  // Has to come before signIn, which starts the app.
  phone.device.language = "ar-EG";
  await signIn();
  const { left, right } = await phone.roomAround("button", /^My Channels/);
  // Less room on the left than on the right puts the button nearer to the left edge.
  expect(left).toBeLessThan(right);
});

test("a picked file arrives whole and under its name, unless the back key takes it back", async () => {
  const content = "Drei Planken Eiche, eine Lärche.";
  await signIn();
  const pick = async (name: string) => {
    // What the picker will return is laid ready before the app opens it. Waiting for the Remove
    // button makes sure that the file is in the draft before the next step.
    phone.pick(name, "text/plain", content);
    await phone.press("button", "Attach a file");
    await phone.press("menuitem", "Browse Files");
    await phone.find("button", `Remove ${name}`);
  };
  await pick("Plan für Wilhelmine.txt");
  await pick("Einkauf.txt");
  // Takes back the file picked last and leaves the first. That one has letters beyond ASCII in
  // both its name and its content, so a wrong encoding on the way would show in the comparison.
  phone.goBack();
  await expect.poll(() => phone.sees("Remove Einkauf.txt")).toBe(false);
  await send("The plan");
  const { file_ids } = await findSent("The plan");
  expect(await readSentFile(file_ids)).toEqual(["Plan für Wilhelmine.txt", content]);
});

test("a photo gets into its draft, whether the app outlives the camera or not", async () => {
  await signIn();
  const openCamera = async () => {
    await phone.press("button", "Attach a file");
    await phone.press("menuitem", "Take Photo");
    await expect.poll(() => phone.device.camera).toBeDefined();
  };
  await openCamera();
  await phone.takePicture("heron");
  await phone.find("button", /^Remove .*jpeg/);
  await send("A heron");
  expect(await readSentFile((await findSent("A heron")).file_ids)).toEqual([expect.anything(), "heron"]);
  // Forgets the first use of the camera. Otherwise the wait in openCamera would be over at once,
  // and the app could be closed before it has opened the camera again.
  phone.device.camera = undefined;
  await openCamera();
  await closeApp();
  // The picture is taken while the app is stopped, so nothing in its memory can receive the
  // result. The app has to find it when it starts and put it into the right draft.
  await phone.takePicture("cormorant");
  phone.start();
  await phone.find("button", /^Remove .*jpeg/);
  await send("A cormorant");
  const { file_ids } = await findSent("A cormorant");
  expect(await readSentFile(file_ids)).toEqual([expect.anything(), "cormorant"]);
});

test("the back key closes one screen at a time, which saves what it holds", async () => {
  await signIn();
  await phone.press("button", "Settings");
  await phone.find("button", "Logout");
  // Two buttons bear this name one after the other. Waiting for Logout makes sure that the first
  // has had its effect before the second is pressed.
  await phone.press("button", "Settings");
  await phone.press("button", "Notifications");
  await phone.press("button", "Mentions and Replies");
  await phone.press("button", /^Reply notifications/);
  await phone.press("radio", "Threads that I start");
  await phone.press("button", "SAVE");
  await phone.find("switch", "Mara");
  phone.goBack();
  // An array in toMatchObject has to match in length too, so exactly one such request may have
  // been made by the time the screen is left.
  await expect
    .poll(() => controls.requests({ method: "PUT", path: "/users/me/patch" }))
    .toMatchObject([{ body: { notify_props: { comments: "root" } } }]);
  await phone.press("button", "Mobile");
  await phone.find("heading", "Mobile Notifications");
  phone.goBack();
  await phone.find("button", "Mentions and Replies");
  phone.goBack();
  await phone.press("button", "Advanced Settings");
  await phone.press("button", /^Delete Documents & Data/);
  await phone.find("button", "Cancel");
  // Here the back key has to close just the question, with the screen that asked it still there
  // beneath.
  phone.goBack();
  await phone.find("heading", "Advanced Settings");
});

test("a document opens in another app", async () => {
  await signIn();
  await phone.press("button", /^wilhelmine_1950.pdf/);
  const document = { action: "android.intent.action.VIEW", type: "application/pdf" };
  await expect.poll(() => phone.device.opened).toMatchObject([document]);
  expect(phone.device.opened[0]?.content).toMatch(/^%PDF/);
});

test("a text without breaks is shown in rows", async () => {
  await signIn();
  // Three million characters in a single line.
  const passProps = { content: "0123456789".repeat(300_000) };
  await phone.showScreen({ screen: "TextPreview", passProps });
  // One text element holds 100 rows of 200 characters, which makes 20,000. The whole content thus
  // falls into 150 such pieces, none of which has to be laid out with the others.
  await phone.find("text", /^(\d{200}\n){100}$/);
});

test("a link opens its channel once, whether the app runs or not", async () => {
  await signIn();
  // Each link leads to another channel than the one that was open before it, so the heading can't
  // be left over. The last start has no link and has to come back to where the app was.
  phone.openLink("corvane://boathouse/channels/provisions");
  await phone.find("heading", "Provisions");
  phone.swipeAway();
  phone.openLink("corvane://boathouse/channels/restoration");
  await phone.find("heading", "Restoration");
  await closeApp();
  phone.openLink("corvane://boathouse/channels/provisions");
  await phone.find("heading", "Provisions");
  await closeApp();
  phone.start();
  await phone.find("heading", "Provisions");
});

/** Into the channel on the phone. */
async function receiveFiles(...files: File[]) {
  // Sent to learn the id of the open channel, which the upload and the post both need. This is why
  // Boat Shed has to be open when the function is called.
  await send("Any birds?");
  const { channel_id } = await findSent("Any birds?");
  const otto = await TestClient.signIn(server.url, "ottowexler", PASSWORD);
  const form = new FormData();
  form.append("channel_id", channel_id);
  for (const file of files) {
    form.append("files", file);
  }
  // The upload comes first because the post refers to its files by the ids that the server gives
  // them here. The order of the files is kept.
  const { body } = await otto.send<{ file_infos: { id: string }[] }>("POST", "/files", form);
  await otto.send("POST", "/posts", {
    channel_id,
    message: "",
    file_ids: body.file_infos.map(({ id }) => id),
  });
}

test("a finger fetches a video in the viewer, plays it, and goes on from there", async () => {
  await signIn();
  await receiveFiles(
    new File(["A film"], "heron.mp4", { type: "video/mp4" }),
    new File(["Heron"], "birds.pdf", { type: "application/pdf" }),
  );
  await phone.press("button", /^heron.mp4/);
  await phone.press("button", "Download");
  await phone.press("button", "Play");
  // The same sideways stroke is made over the slider and then over the button. After both, the
  // viewer has to stand at the first of its two files.
  await phone.swipe("RNCSlider", "Position", 200);
  await phone.swipe("button", "Pause", 200);
  await phone.find("text", "1/2");
  await phone.press("button", "birds.pdf");
});

test("a picture has all of its detail in the viewer, and is saved among the person's own downloads", async () => {
  const picture = await readFile("server/seed/pictures/heron.png");
  // As large as what a phone shows.
  picture.writeUInt32BE(1080, 16);
  // In a PNG the width stands at byte 16 and the height at byte 20, behind the signature and the
  // first chunk's length and type. Just the stated size is changed here; the pixel data stays as
  // it was.
  picture.writeUInt32BE(2400, 20);
  await signIn();
  // The # in the name would begin the fragment of a URL if it weren't escaped, and cut the name
  // short on its way to the viewer or the downloads.
  await receiveFiles(new File([new Uint8Array(picture)], "heron #2.png"));
  await phone.press("button", /^heron #2.png/);
  expect(await phone.pixelsAcross("heron #2.png")).toBe(1080);
  await phone.press("button", "More options");
  await phone.press("menuitem", "Download");
  await phone.find("text", "Download complete");
  expect(await phone.readDownloads()).toEqual([picture]);
});

test("a message gets a reaction from its menu", async () => {
  await signIn();
  await phone.openMenu(/^She floats!/);
  await phone.press("menuitem", "Add Reaction");
  await phone.press("button", ":wink:");
  await phone.find("checkbox", ":wink: 1");
  await expect.poll(() => controls.requests({ method: "POST", path: "/reactions" })).toHaveLength(1);
});

test("a long list in a sheet ends where the window does", async () => {
  await signIn();
  const { id: post_id, user_id } = await controls.postAs("ottowexler", "provisions", "Rope is in.");
  await phone.showScreen({ screen: "ReactionList", passProps: { postId: post_id } });
  // The events are pushed to the app directly. Each has an emoji name of its own, from emoji_0 to
  // emoji_29, so that they count as 30 reactions although they come from one person.
  for (let count = 0; count < 30; count += 1) {
    const reaction = JSON.stringify({ post_id, user_id, emoji_name: `emoji_${count}` });
    await controls.pushEvent({ event: "reaction_added", data: { reaction } });
  }
  // The tab's label and its count are read as one name. Waiting for 30 makes sure that the list
  // has its full length before it is measured; a negative room would mean that it reaches beyond
  // the window.
  await phone.find("tab", "All30");
  const { below } = await phone.roomAround("RCTScrollView", /^@ottowexler/);
  expect(below).toBeGreaterThanOrEqual(0);
});

test("in a scrolled list the channels stay where they are while another gets new messages", async () => {
  const mara = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  const { body: team } = await mara.send<{ id: string }>("GET", "/teams/name/boathouse");
  // Gives berth-10 to berth-39. With two digits throughout, the order by name is the order by
  // number, and slice(-2) finds the whole number.
  for (const name of Array.from({ length: 30 }, (_, index) => `berth-${index + 10}`)) {
    const channel = { team_id: team.id, name, display_name: `Berth ${name.slice(-2)}`, type: "O" };
    await mara.send("POST", "/channels", channel);
  }
  await signIn();
  await phone.press("button", /^My Channels/);
  // The last to be known.
  await phone.find("button", /^Gregor Walsh/);
  const findPlace = async () => (await phone.roomAround("button", "Berth 20")).below;
  const start = await findPlace();
  await phone.scrollAround("button", "Berth 20", 300);
  await phone.find("text", "More unreads");
  await controls.postAs("ottowexler", "berth-25", "@maralindqvist, there is a boat.");
  // Berth 25 has to leave its place in the list, which shows that the app has heard of the
  // message. Only then does it mean something that Berth 20 still stands where the scrolling left
  // it, at start + 300.
  await expect.poll(() => phone.sees("Berth 25")).toBe(false);
  await expect.poll(findPlace).toBe(start + 300);
});

test("a picture from a table that is wider than the window is shown whole", async () => {
  await signIn();
  const imageSource = `${server.url}/demo/harbour_morning.png`;
  await phone.showScreen({ screen: "TableImage", passProps: { imageSource } });
  const { below } = await phone.roomAround("RCTImageView", "harbour_morning.png");
  expect(below).toBeGreaterThan(400);
});

test("plurals are right, which the phone's engine knows nothing of", async () => {
  await signIn();
  await send("One line per plank, please");
  const { channel_id } = await findSent("One line per plank, please");
  // Spreading the string gives nine lines of one digit between the fences. The block is shortened
  // in the channel, and the line that tells how many are hidden needs the plural.
  await controls.postAs("ottowexler", channel_id, ["```", ..."123456789", "```"].join("\n"));
  await phone.find("text", /^\+\d more lines$/);
});

test("a long text that another app shares can be read through above the keyboard of a phone on its side", async () => {
  await signIn();
  phone.shareText("High water at six. ".repeat(100));
  await phone.find("heading", "Share in Velmora");
  const roomBelow = async (role: string, name: RegExp) => (await phone.roomAround(role, name)).below;
  // Measured before the keyboard appears. The text of 1,900 characters makes the field so tall
  // that it has to be scrolled, and the last check wants it to have moved by the full 300.
  const start = await roomBelow("textbox", /^Write to/);
  phone.showKeyboard(620);
  await expect.poll(() => roomBelow("button", /^Channel/)).toBeGreaterThan(500);
  await phone.scrollAround("textbox", /^Write to/, 300);
  await expect.poll(() => roomBelow("textbox", /^Write to/)).toBe(start + 300);
});

test("what other apps share becomes a message, whether the app runs or not", async () => {
  await signIn();
  phone.shareText("High water at six");
  await phone.find("heading", "Share in Velmora");
  await phone.press("button", "Send");
  await findSent("High water at six");
  phone.swipeAway();
  phone.shareText("Low water at noon");
  await phone.find("heading", "Share in Velmora");
  phone.leave();
  // A second share arrives while the first is still open, and has to take its place. The size
  // shown is that of the content: 4 bytes for "full", and 10 for "06:00;high" below.
  phone.shareFile("Moon.txt", "text/plain", "full");
  await phone.find("text", "4 B - Moon.txt");
  await phone.press("button", "Close");
  await closeApp();
  // The percent sign in the text is followed by no valid escape, so decoding it as part of a URL
  // would fail or change it.
  phone.shareFile("Tide table.csv", "text/csv", "06:00;high", "For 100% sure");
  await phone.find("text", "10 B - Tide table.csv");
  await phone.press("button", "Send");
  const { file_ids } = await findSent("For 100% sure");
  expect(await readSentFile(file_ids)).toEqual(["Tide table.csv", "06:00;high"]);
});

test("what began the app once is done with when the system has ended it", async () => {
  await signIn();
  await closeApp();
  phone.swipeAway();
  phone.shareText("High water at six");
  await phone.press("button", "Send");
  await findSent("High water at six");
  await phone.find("heading", "Boat Shed");
  // The app was started by the share, which has been sent. Starting it anew has to show the
  // channel and not offer the same text a second time.
  await closeApp();
  phone.start();
  await phone.find("heading", "Boat Shed");
  await closeApp();
  phone.swipeAway();
  phone.openLink("corvane://boathouse/channels/restoration");
  await phone.find("heading", "Restoration");
  // Moves on from the channel that the link opened. If the link were followed again at the next
  // start, Restoration would appear instead of Provisions.
  await phone.press("button", /^My Channels/);
  await phone.press("button", "Provisions");
  await phone.find("heading", "Provisions");
  await closeApp();
  phone.start();
  await phone.find("heading", "Provisions");
});

test("a notification can be answered, whether the app runs or not", async () => {
  await signIn();
  const { id: post_id, channel_id } = await controls.postAs("ottowexler", "provisions", "Which key?");
  const push = { channel_id, post_id, message: "Otto Wexler: Which key?", categoryId: "post" };
  const isGone = () => expect.poll(() => phone.device.tray.shown.size).toBe(0);
  // The first answer reaches an app that lies in the background, the second one that has been
  // stopped. Both have to arrive as replies, with the post of the notification as their root, and
  // clear it from the tray.
  phone.leave();
  phone.receivePush(push);
  phone.answerPush("The one of the boat shed");
  expect(await findSent("The one of the boat shed")).toMatchObject({ root_id: post_id });
  await isGone();
  await closeApp();
  phone.receivePush(push);
  phone.answerPush("Or any other");
  expect(await findSent("Or any other")).toMatchObject({ root_id: post_id });
  await isGone();
  await closeApp();
  // Of what has been read by now.
  phone.receivePush(push);
  phone.start();
  await isGone();
});

test("the app's own notice shows once while it is open", async () => {
  await signIn();
  await phone.press("button", "Settings");
  await phone.find("button", "Logout");
  await phone.press("button", "Settings");
  await phone.press("button", "Notifications");
  await phone.press("button", "Mobile");
  await phone.press("button", "Send me a test notification");
  const notice = "This is a test push notification";
  await expect.poll(() => phone.device.tray.last()?.request.content.body).toBe(notice);
  // As long as a banner takes to come.
  await sleep(500);
  // The notice has reached the tray, so a banner within the app would be the same news twice. That
  // something doesn't appear can't be polled for, hence the fixed wait before.
  expect(phone.sees(notice)).toBe(false);
  expect([...phone.device.tray.channels.values()]).toEqual(["Notifications"]);
});

test("somebody whom the organisation vouches for is signed in", async () => {
  await controls.setConfig({ EnableSignUpWithGitLab: "true" });
  phone.start();
  await phone.press("button", "GitLab");
  await phone.find("RNCWebView", "");
  const { network } = phone.device;
  // The test does the browser's part itself, over the phone's network. The form has a state that
  // has to be sent back with the name and password, so it is read from the page first.
  const form = await network.exchange({ url: `${server.url}/oauth/gitlab/mobile_login` });
  const [, state = ""] = /name="state" value="(\w+)"/.exec(String(form.body)) ?? [];
  const answer = new URLSearchParams({ state, username: "maralindqvist", password: PASSWORD });
  const page = await network.exchange({
    url: `${server.url}/signup/gitlab/complete`,
    method: "POST",
    headers: [["Content-Type", "application/x-www-form-urlencoded"]],
    body: Buffer.from(String(answer)),
  });
  // Hands the last page to the app's web view together with its address, as if the person had
  // arrived there. The app has to complete the sign-in from these two.
  await phone.showPage({ url: page.url, text: String(page.body) });
  await phone.find("text", /^She floats!/);
});

test("an answer that comes while the app lies behind is in sight when it is back, and read on all devices", async () => {
  await signIn();
  await send("Is the key there?");
  const { channel_id } = await findSent("Is the key there?");
  const otherDevice = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  phone.leave();
  // Five paragraphs, so that the message takes up a good part of the window when the app is back.
  const { create_at } = await controls.postAs(
    "ottowexler",
    channel_id,
    "Under the third stone.\n\n".repeat(5),
  );
  phone.start();
  await phone.find("heading", "New Messages");
  const readUntil = async () =>
    (await otherDevice.get<ChannelMemberRecord>(`/channels/${channel_id}/members/me`)).last_viewed_at;
  // Asked through the session of another device, so it is the server's knowledge that counts and
  // not just what the phone shows. The answer is read once last_viewed_at has reached the time at
  // which it was created.
  await expect.poll(readUntil, { timeout: 5000 }).toBeGreaterThanOrEqual(create_at);
});

test("a tapped notification leads to its channel, which then is read on all devices, and leaves a share open", async () => {
  await signIn();
  const otherDevice = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  // The post exists on the server before its notification is shown, and the app is left before the
  // tap. The post is returned so that its time can be compared with when the channel was last
  // viewed.
  const push = async (channel: string) => {
    const post = await controls.postAs("ottowexler", channel, "Which key?");
    const { id: post_id, channel_id, message } = post;
    phone.leave();
    phone.receivePush({ channel_id, post_id, message });
    phone.tapPush();
    return post;
  };
  const isRead = async ({ channel_id, create_at }: PostRecord) => {
    const member = await otherDevice.get<ChannelMemberRecord>(`/channels/${channel_id}/members/me`);
    return member.last_viewed_at >= create_at;
  };
  const findRead = async (heading: string, post: PostRecord) => {
    await phone.find("heading", heading);
    await expect.poll(() => isRead(post)).toBe(true);
  };
  await findRead("Provisions", await push("provisions"));
  // Where the channel is open already.
  await findRead("Provisions", await push("provisions"));
  phone.shareText("High water at six");
  await phone.find("heading", "Share in Velmora");
  const covered = await push("restoration");
  const path = `/channels/${covered.channel_id}/posts`;
  // Waits until the app has asked for the channel's posts beneath the open share. Before that, the
  // channel would be unread simply because the tap had not taken effect yet.
  await expect.poll(() => controls.requests({ path })).not.toEqual([]);
  expect(await isRead(covered)).toBe(false);
  await phone.press("button", "Close");
  await findRead("Restoration", covered);
  phone.swipeAway();
  await findRead("Provisions", await push("provisions"));
  await closeApp();
  await findRead("Restoration", await push("restoration"));
});

test("the session outlives a restart, and nothing outlives a logout", async () => {
  await signIn();
  await closeApp();
  // Without a network the message can come only from what the phone has kept, and no new sign-in
  // is possible.
  phone.device.network.switch(false);
  phone.start();
  await phone.find("text", /^She floats!/);
  phone.device.network.switch(true);
  await phone.press("button", /^My Channels/);
  await phone.find("button", "Provisions");
  phone.goBack();
  await phone.press("button", "Settings");
  await phone.press("button", "Logout");
  await phone.find("button", "Sign in");
  for (const text of ["She floats!", "maralindqvist", "Boat Shed"]) {
    // Polled for each text, since the data is removed some time after the sign-in screen has
    // appeared. The stored keys have to be gone as well.
    await expect.poll(() => phone.keeps(text)).toBe(false);
  }
  await expect.poll(() => phone.device.keys.size).toBe(0);
});

test("a thread closes with its first message, or with its channel, also below a menu", async () => {
  await signIn();
  phone.openLink("corvane://boathouse/channels/provisions");
  await phone.find("heading", "Provisions");
  // Leaves a menu open above the thread, so that whatever closes the thread afterwards has to do
  // so with something lying on top of it.
  const openMenuInThread = async (first: string) => {
    await phone.openMenu(first);
    await phone.press("menuitem", "Reply");
    await phone.find("textbox", "Add a comment...");
    await phone.openMenu(first);
  };
  await phone.write("Write to Provisions", "Who has the key?");
  await phone.press("button", "Send");
  const { channel_id, user_id } = await findSent("Who has the key?");
  await openMenuInThread("Who has the key?");
  await phone.press("menuitem", "Delete");
  await phone.press("button", "Delete");
  await phone.find("heading", "Provisions");
  await controls.postAs("ottowexler", channel_id, "Whose rope is this?");
  await openMenuInThread("Whose rope is this?");
  const otherDevice = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  await otherDevice.send("DELETE", `/channels/${channel_id}/members/${user_id}`);
  // As long as the app takes to hear of it.
  await sleep(500);
  // Closes the menu. The thread and its channel were left on the other device meanwhile, so
  // neither may come to light beneath it, but the channel that is open instead.
  phone.goBack();
  await phone.find("heading", "Boat Shed");
});

test("a network is found again of which the phone doesn't tell", async () => {
  const { network, clock } = phone.device;
  await signIn();
  network.switch(false);
  await phone.find("text", "No internet connection");
  // With false as the second argument the network works again but the phone doesn't report it. The
  // app has to find out by itself, here after 5 seconds of the phone's clock and below by being
  // opened again.
  network.switch(true, false);
  clock.pass(5000);
  await send("Is the key there?");
  await findSent("Is the key there?");
  phone.leave();
  network.switch(false);
  network.switch(true, false);
  phone.start();
  await send("Or the rope?");
  await findSent("Or the rope?");
});

test("the system asks again whether the app may use the camera, until that is refused for good", async () => {
  const { answers } = phone.device.cameraPermission;
  await signIn();
  const takePhoto = async () => {
    await phone.press("button", "Attach a file");
    await phone.press("menuitem", "Take Photo");
  };
  const answer = async (next: (typeof answers)[number]) => {
    answers.push(next);
    await takePhoto();
    // The queue is empty once the system has asked and used up the answer. A request that the app
    // didn't make would leave it there and fail the test.
    await expect.poll(() => answers).toEqual([]);
  };
  await answer("refuse");
  await answer("allow once");
  await expect.poll(() => phone.device.camera).toBeDefined();
  // A permission given once ends with the app, so the system has to ask again after the restart.
  await closeApp();
  phone.start();
  await answer("refuse");
  await answer("refuse");
  // No answer is laid ready this time, as the system doesn't ask any more after the two refusals.
  // The app has to explain by itself what is missing.
  await takePhoto();
  await phone.find("heading", "Camera access is required");
});

test("an answer that can't be sent waits in its thread, whether the app runs or not", async () => {
  const { network, tray } = phone.device;
  await signIn();
  const answer = async (channel: string, text: string) => {
    const { id: post_id, channel_id } = await controls.postAs("ottowexler", channel, "Which key?");
    phone.receivePush({ channel_id, post_id, message: "Otto Wexler: Which key?", categoryId: "post" });
    // The notification still comes in over the network, and just the answer to it fails. The wait
    // for the notice of that makes sure that the attempt is over before the network returns.
    network.switch(false);
    phone.answerPush(text);
    await expect.poll(() => tray.last()?.request.content.body).toBe("Message failed to send.");
    return post_id;
  };
  const sendAgain = async (channel: string, text: string, root_id: string) => {
    network.switch(true);
    phone.openLink(`corvane://${channel}`);
    await phone.press("button", "Unable to send your message");
    await phone.press("menuitem", "Try Again");
    // The text is sent from the channel's screen and not from the notification, so the root has to
    // have been kept with the failed message.
    expect(await findSent(text)).toMatchObject({ root_id });
  };
  phone.leave();
  const first = await answer("provisions", "The one of the boat shed");
  await sendAgain("boathouse/channels/provisions", "The one of the boat shed", first);
  await closeApp();
  // This time the app is stopped when the answer is given, and the channel belongs to another team
  // than the one that was open. The failed message has to be kept until the app is started and led
  // there by a link.
  const second = await answer("design", "Or any other");
  await closeApp();
  phone.start();
  await sendAgain("tidewatch/channels/design", "Or any other", second);
});
