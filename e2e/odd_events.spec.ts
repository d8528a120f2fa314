/*
 * Sends the app a long series of live events with missing or wrong fields and checks that it stays
 * usable. One function describes well-formed events about records that exist on the test server.
 * Each is sent whole and then in variants that have one field spoiled, in the data or in the
 * broadcast. Before sending, nested records are turned into texts and the placeholders for id and
 * time are replaced. The channel on screen must survive all events, because its composer is what
 * the test looks for after each of them.
 */
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { TeamRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";
import { TestClient } from "../server/test_client";
import { composer, expect, PASSWORD, post, signIn, test } from "./fixtures";

/**
 * The reader's session is the one under test. The writer is somebody else, so that posts,
 * reactions and removals concern another person than the one who looks on.
 */
const READER = "maralindqvist";
const WRITER = "ottowexler";

type Fields = Record<string, unknown>;
/** As the server sends it. What it sends as a JSON text stands here as it is. */
type Whole = [event: string, data: Fields, broadcast?: Fields];

/** Nothing, and what hardly any field may be. */
const ODD = [undefined, "odd", {}];

/** A new one each time: what is held already, the app leaves as it is. */
const NEW_ID = "new".padEnd(26, "o");
/**
 * Stands for the present until an event is sent, when its digits are replaced in the text. Written
 * as a number, it is still a number after that.
 */
const NOW = 1111111111111;

/** What the reader may be told of, about things that are there. */
async function describeEvents(serverUrl: string): Promise<Whole[]> {
  const reader = await TestClient.signIn(serverUrl, READER, PASSWORD);
  const writer = await TestClient.signIn(serverUrl, WRITER, PASSWORD);
  // The true record with a later time of change, so that the app has a reason to take it over what
  // it holds.
  const user = { ...(await writer.get<UserRecord>("/users/me")), update_at: NOW };
  const teams = await reader.get<TeamRecord[]>("/users/me/teams");
  const team = { ...teams.find(({ name }) => name === "boathouse"), update_at: NOW };
  const channels = await reader.get<ChannelRecord[]>(`/users/me/teams/${team.id}/channels`);
  // Provisions is the channel on screen. Restoration is there to be deleted by an event, which
  // must not hit the one that the test keeps looking at.
  const [here, other] = ["provisions", "restoration"].map((wanted) =>
    channels.find(({ name }) => name === wanted),
  );
  const channel = { ...here, update_at: NOW };
  const channel_id = `${here?.id}`;
  const member = await reader.get<ChannelMemberRecord>(`/channels/${channel_id}/members/me`);
  // A real post, because replies, reactions and typing refer to it by id, and the app should find
  // what they refer to.
  const root = await writer.say(channel_id, "Root");

  // The objects down to the place are reused as data and as broadcast alike, which keeps ids
  // consistent between the two halves of an event.
  const toMe = { user_id: reader.userId };
  const toChannel = { channel_id };
  const author = { user_id: user.id };
  const place = { channel_id, team_id: team.id };
  const picture = "http://127.0.0.1/a.png";
  const file = { id: "file", name: "a.txt", extension: "txt", mime_type: "text/plain", size: 1 };
  const reaction = { ...author, post_id: root.id, emoji_name: "tada", create_at: NOW };
  const emoji = { id: "emoji", name: "lantern", creator_id: user.id };
  // Takes the metadata off and gives the post a new id and time. This plain version serves for
  // edits and deletions, while the full one below is a reply.
  const { metadata: _, ...plain } = { ...root, id: NEW_ID, create_at: NOW, update_at: NOW };
  // Carries as many nested parts as possible, since each further field yields more spoiled
  // variants: attachments, embeds, image sizes, files, reactions and emojis.
  const message = {
    ...plain,
    root_id: root.id,
    file_ids: [file.id],
    props: {
      attachments: [{ text: "a", fields: [{ title: "a", value: "b" }], actions: [{ id: "a", name: "b" }] }],
    },
    metadata: {
      embeds: [{ type: "opengraph", url: picture, data: { title: "a", images: [{ url: picture }] } }],
      images: { [picture]: { width: 1, height: 1 } },
      files: [file],
      reactions: [reaction],
      emojis: [emoji],
    },
  };
  const posted = {
    post: message,
    channel_type: "O",
    channel_name: "provisions",
    team_id: team.id,
    mentions: [reader.userId],
  };
  const role = { id: "role", name: "guide", permissions: ["create_post"] };
  const preferences = ["flagged_post", "direct_channel_show"].map((category) => ({
    ...toMe,
    category,
    name: user.id,
    value: "true",
  }));
  const element = { display_name: "a", name: "a", type: "select", options: [{ text: "a", value: "b" }] };
  // The events are sent in this order to the same page, so an earlier one leaves its traces for
  // the later ones.
  return [
    ["posted", posted, toChannel],
    ["ephemeral_message", { post: plain }, toMe],
    ["post_edited", { post: plain }, toChannel],
    ["post_deleted", { post: plain }, toChannel],
    ["reaction_added", { reaction }, toChannel],
    ["reaction_removed", { reaction }, toChannel],
    ["emoji_added", { emoji }],
    ["typing", { ...author, parent_id: root.id }, toChannel],
    ["user_updated", { user }],
    ["status_change", { ...author, status: "away" }],
    ["member_status_change", { ...author, status: "dnd" }],
    ["channel_created", place, toMe],
    ["direct_added", {}, toChannel],
    ["external_added", {}, toChannel],
    ["channel_updated", { channel }, toChannel],
    ["channel_converted", toChannel],
    ["channel_viewed", toChannel, { ...toMe, user_activity: reader.userId }],
    ["channel_member_updated", { channelMember: member }, toMe],
    ["channel_deleted", { ...place, channel_id: other?.id, delete_at: NOW }, { team_id: team.id }],
    ["user_added", { ...author, team_id: team.id }, toChannel],
    ["user_removed", { ...author, ...toChannel, remover_id: user.id }, toChannel],
    ["added_to_team", { ...toMe, team_id: team.id }, toMe],
    ["update_team", { team }, { team_id: team.id }],
    ["leave_team", { ...author, team_id: team.id }, { team_id: team.id }],
    ["role_added", { role }],
    ["role_updated", { role }],
    ["role_removed", { role }],
    ["preference_changed", { preference: preferences[1] }, toMe],
    ["preferences_changed", { preferences }, toMe],
    ["preferences_deleted", { preferences }, toMe],
    ["outside_mode_change", { otherUser: user.id, mode: 1 }, toMe],
    ["outside_presence_change", { outside_user_id: user.id, presence: 1 }, toMe],
    ["plugin_statuses_changed", { plugin_statuses: [{ plugin_id: "a", state: 1 }] }],
    ["hello", { server_version: "5.30.0" }],
    ["config_changed", { config: { SiteName: "Harbour" } }],
    [
      "open_dialog",
      { dialog: { url: "a", trigger_id: "a", dialog: { title: "a", elements: [element] } } },
      toMe,
    ],
  ];
}

/**
 * Arrays pass as well, which lets the spoiling go down into lists by index. Null is excluded by
 * hand, because typeof calls it an object too.
 */
const isFields = (value: unknown): value is Fields => typeof value === "object" && value !== null;

/** With each field in turn missing or wrong, however deep it lies. */
function spoil(whole: Fields): Fields[] {
  // Each field gives three variants, plus those of its own content. The data of reaction_added is
  // one record with four fields: 3 for the record and 4 times 3 for its fields make 15. An
  // undefined value vanishes from an object when it is written as JSON and becomes null in a list.
  // Lists are copied as lists, as spreading one into braces would turn it into a plain object.
  return Object.entries(whole).flatMap(([name, value]) =>
    [...ODD, ...(isFields(value) ? spoil(value) : [])].map((odd) =>
      Array.isArray(whole) ? Object.assign([...whole], { [name]: odd }) : { ...whole, [name]: odd },
    ),
  );
}

/** Records travel as texts, but for these. */
const SENT_AS_THEY_ARE = ["user", "config", "plugin_statuses"];

/**
 * Only the top level is converted: a post becomes one text with everything inside it. A record
 * replaced by an empty object still travels as the text "{}", while a plain wrong word is sent as
 * it is.
 */
const write = (data: Fields) =>
  Object.fromEntries(
    Object.entries(data).map(([name, value]) => [
      name,
      isFields(value) && !SENT_AS_THEY_ARE.includes(name) ? JSON.stringify(value) : value,
    ]),
  );

test("whatever a live event lacks or has wrong, the app goes on", async ({ page, server }) => {
  // Triples the time allowed, as hundreds of events go through one page.
  test.slow();
  const { controls } = server;
  await page.setViewportSize({ width: 1024, height: 768 });
  await signIn(page, READER, "/boathouse/channels/provisions");
  // Runs on over all events, so that no two of them bring the same new id.
  let count = 0;
  // An event without a broadcast gets an empty one, for which there is nothing to spoil.
  for (const [event, data, broadcast = {}] of await describeEvents(server.url)) {
    const whole = { event, data, broadcast };
    // For reaction_added this makes 19: the whole one, 15 with spoiled data and 3 with a spoiled
    // channel in the broadcast.
    const variants = [
      whole,
      ...spoil(data).map((odd) => ({ ...whole, data: odd })),
      ...spoil(broadcast).map((odd) => ({ ...whole, broadcast: odd })),
    ];
    const push = (sent: typeof whole) => {
      count += 1;
      // Replacing in the finished text also reaches ids and times inside records that are texts
      // themselves. The first id becomes 25 times "o" and a "1", which keeps the length of 26.
      const text = JSON.stringify({ ...sent, data: write(sent.data) })
        .replaceAll(NEW_ID, `${count}`.padStart(26, "o"))
        .replaceAll(`${NOW}`, `${Date.now()}`);
      return controls.pushEvent(JSON.parse(text), [READER]);
    };
    // The variants are sent together without waiting for one another. The count is still distinct
    // for each, since it is raised before anything is awaited.
    await Promise.all(variants.map(push));
    // A soft check notes the failure along with the name of the event and goes on, so one run
    // reports every event after which the composer is missing.
    await expect.soft(composer(page, "Write to Provisions"), `after ${event}`).toBeVisible();
  }
  // Also with what it has kept of them.
  await page.reload();
  // A visible composer could also belong to an app that no longer listens. A new post that arrives
  // proves that loading and live events still work.
  await controls.postAs(WRITER, "provisions", "The last");
  await expect(post(page, "The last")).toBeVisible();
});
