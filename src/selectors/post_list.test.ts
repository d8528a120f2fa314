/*
 * Checks how the posts of a channel become rows, newest first, with lines for days and for new
 * messages and with joins combined. Most cases seed a channel, read its ids through
 * getPostIdsInChannel and pass them to a prepare function. Since that function remembers its last
 * result, several cases call the same one twice, before and after a change. The last cases cover
 * the combined post behind a row and the rows of search results.
 */
import { expect, it, vi } from "vitest";
import { formatDay } from "@/i18n/date_format";
import { getDateForDateLine, isDateLine } from "@/model/posts/post_list_items";
import type { PostRecord } from "@/model/types/posts";
import {
  makeGenerateCombinedPost,
  makePreparePostIdsForPostList,
  makePreparePostIdsForSearchPosts,
} from "@/selectors/post_list";
import { getPostIdsInChannel } from "@/selectors/posts";
import { PostTypes } from "@/state/action_types/posts";
import { rootReducer } from "@/state/reducers/root";
import { buildPost, buildPreferences, buildUser, keyById, seedState } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/**
 * Months count from 0, so this is January, in the device's time zone.
 */
const at = (day: number, hour: number, minute = 0) => new Date(2026, 0, day, hour, minute).getTime();
/**
 * A day line carries the midnight that begins its day, as a timestamp.
 */
const dateLine = (day: number) => `date-${at(day, 0)}`;

/**
 * Oldest first, as seedChannel expects; it reverses the ids because the stored order begins with
 * the newest.
 */
const history = [
  buildPost({
    id: "joined",
    user_id: "bob",
    type: "system_join_channel",
    create_at: at(14, 9),
    props: { username: "bob" },
  }),
  buildPost({
    id: "added",
    user_id: "ada",
    type: "system_add_to_channel",
    create_at: at(14, 10),
    props: { addedUserId: "cy" },
  }),
  buildPost({ id: "hello", user_id: "ada", create_at: at(14, 11) }),
  buildPost({ id: "mine", create_at: at(15, 8) }),
  buildPost({ id: "seen", user_id: "ada", create_at: at(15, 9) }),
  buildPost({ id: "mineToo", create_at: at(15, 10) }),
  buildPost({ id: "new", user_id: "ada", create_at: at(16, 9) }),
  buildPost({ id: "newer", user_id: "bob", create_at: at(16, 9, 5) }),
];

const seedChannel = (posts: PostRecord[]) =>
  seedState({
    users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me" })) },
    posts: {
      posts: keyById(...posts),
      postsInChannel: { town: [{ recent: true, order: posts.map(({ id }) => id).reverse() }] },
    },
  });

const channel = seedChannel(history);

/**
 * Each call makes a selector with a memory of its own, so a test of kept rows must go on using the
 * same one.
 */
function makeGetRows(lastViewedAt: number) {
  const prepare = makePreparePostIdsForPostList();
  return (state: StoreState) =>
    prepare(state, { postIds: getPostIdsInChannel(state, "town"), lastViewedAt, indicateNewMessages: true });
}

it("marks the days and the first new message of others, and combines joins", () => {
  // "seen" was created exactly at the last view and is not new. "mineToo" is later but the user's
  // own, so the marker waits for "new". The id of the combined row lists its posts newest first.
  expect(makeGetRows(at(15, 9))(channel)).toEqual([
    "newer",
    "new",
    "start-of-new-messages",
    dateLine(16),
    "mineToo",
    "seen",
    "mine",
    dateLine(15),
    "hello",
    "user-activity-added_joined",
    dateLine(14),
  ]);
});

it("hands back the same rows while nothing that they show has changed", () => {
  const getRows = makeGetRows(0);
  const rows = getRows(channel);
  expect(rows).not.toContain("start-of-new-messages");
  // Same id, author and time as the "new" of the history; only the text differs, and rows hold no
  // text.
  const edited = buildPost({ id: "new", user_id: "ada", create_at: at(16, 9), message: "edited" });
  const elsewhere = buildPost({ id: "elsewhere", channel_id: "other" });
  const changed = seedState({ posts: { posts: keyById(...history, edited, elsewhere) } }, channel);
  expect(getRows(changed)).toBe(rows);
});

it("shows a post that arrives live as the newest row", () => {
  const getRows = makeGetRows(at(15, 9));
  const rows = getRows(channel);
  const live = buildPost({ id: "live", user_id: "bob", create_at: at(16, 10) });
  // The root reducer works on the state without offline, which is put back before the selectors
  // read it.
  const { offline, ...held } = channel;
  const next = rootReducer(held, { type: PostTypes.RECEIVED_NEW_POST, data: live });
  // The 16th has its day line and the marker already, so a single row is added in front.
  expect(getRows({ ...next, offline })).toEqual(["live", ...rows]);
});

const JOIN = "system_join_channel";
/**
 * Posts lie 15 minutes apart, and minutes past the hour roll over into later days: post599 falls
 * on 7 January. Of each fifty, the last ten are joins, so post499, the first beyond the newest
 * hundred, lies within the run from post490 to post499.
 */
const buildLongAgo = (index: number, fields?: Partial<PostRecord>) =>
  buildPost({ id: `post${index}`, user_id: "ada", create_at: at(1, 0, index * 15), ...fields });

/** Over some days, with a run of joins where the posts begin that count as old. */
const longHistory = Array.from({ length: 600 }, (_, index) =>
  buildLongAgo(index, { type: index % 50 < 40 ? "" : JOIN }),
);
const live = buildPost({ id: "live", user_id: "ada", create_at: at(9, 9) });

// The changes touch both ends of the list: post580 is the twentieth newest, post20 is nearly the
// oldest.
it.each<[string, ActionRecord]>([
  ["a new post", { type: PostTypes.RECEIVED_NEW_POST, data: live }],
  ["a join", { type: PostTypes.RECEIVED_NEW_POST, data: { ...live, type: JOIN } }],
  ["a recent post that goes", { type: PostTypes.POST_REMOVED, data: buildLongAgo(580) }],
  ["an old post that goes", { type: PostTypes.POST_REMOVED, data: buildLongAgo(20) }],
  [
    "an old post that becomes another",
    { type: PostTypes.RECEIVED_POST, data: buildLongAgo(20, { type: JOIN, update_at: at(9, 9) }) },
  ],
])("gives a long list the rows that it would have anew, after %s", (_change, record) => {
  const getRows = makeGetRows(at(3, 0));
  const { offline, ...held } = seedChannel(longHistory);
  // A change gives the record of posts the form that suits its size.
  const known = rootReducer(held, { type: PostTypes.RECEIVED_POST, data: buildLongAgo(0, { update_at: 1 }) });
  // This first call fills the selector's memory; without it nothing kept could be wrong
  // afterwards.
  const rows = getRows({ ...known, offline });
  const next = { ...rootReducer(known, record), offline };
  // A new selector has nothing to reuse, so its rows are the measure for those built with kept
  // parts.
  expect(getRows(next)).toEqual(makeGetRows(at(3, 0))(next));
  // Guards the case itself: an action without effect would make the comparison above meaningless.
  expect(getRows(next)).not.toEqual(rows);
});

it("hides joins from those who do not want them, unless they name the user", () => {
  const state = seedState(
    { preferences: { myPreferences: buildPreferences({ "advanced_settings--join_leave": "false" }) } },
    seedChannel([
      ...history.slice(0, 3),
      buildPost({
        id: "addedMe",
        type: "system_add_to_channel",
        create_at: at(14, 12),
        props: { addedUsername: "me" },
      }),
    ]),
  );
  // "joined" and "added" are gone, while "addedMe" stays because its addedUsername is the user's.
  expect(makeGetRows(0)(state)).toEqual(["user-activity-addedMe", "hello", dateLine(14)]);
});

it("begins a new combined row after a hundred posts", () => {
  const joins = Array.from({ length: 101 }, (_, index) =>
    buildPost({ id: `j${index}`, type: "system_join_channel", create_at: at(14, 9) + index }),
  );
  // Ids are joined by "_" and contain none here, so the pieces of a row count its posts. The
  // newest hundred share a row, the oldest join stands alone, and the final 1 is the day line.
  const counts = makeGetRows(0)(seedChannel(joins)).map((row) => row.split("_").length);
  expect(counts).toEqual([100, 1, 1]);
});

/**
 * 23:00 UTC on the 14th is 04:30 on the 15th in Kolkata, so the user's zone moves the post to the
 * next day.
 */
const lateEvening = Date.UTC(2026, 0, 14, 23);
/**
 * Worked out, not written down, because the device's day depends on where the test runs.
 */
const deviceDay = new Date(lateEvening).setHours(0, 0, 0, 0);

it.each([
  ["in the user's zone", "true", "Asia/Kolkata", at(15, 0)],
  ["on the device when the server has no zones", "false", "Asia/Kolkata", deviceDay],
  ["on the device when the user has chosen none", "true", "", deviceDay],
  ["on the device when the zone is unknown", "true", "Mars/Olympus_Mons", deviceDay],
])("counts days %s", (_, ExperimentalTimezone, manualTimezone, expected) => {
  // With "false" for the automatic zone, the manual one decides.
  const timezone = { useAutomaticTimezone: "false", automaticTimezone: "", manualTimezone } as const;
  const state = seedState(
    {
      general: { config: { ExperimentalTimezone } },
      users: { profiles: keyById(buildUser({ id: "me", timezone })) },
    },
    seedChannel([buildPost({ id: "late", create_at: lateEvening })]),
  );
  expect(makeGetRows(0)(state)).toEqual(["late", `date-${expected}`]);
});

// In Havana the clock jumps from midnight to 01:00, so the 14th has no 00:00 and its posts begin
// at 01:01. In Berlin the jump from 02:00 to 03:00 falls within one day, which must keep a single
// line.
it.each([
  ["America/Havana", "2027-03-14T05:00:00Z", ["Sun, Mar 14, 2027", "Sat, Mar 13, 2027"]],
  ["Europe/Berlin", "2027-03-28T01:00:00Z", ["Sun, Mar 28, 2027"]],
])("shows no day twice when summer time begins in %s", (zone, beginning, expected) => {
  vi.stubEnv("TZ", zone);
  // One minute before the change, then one and thirty minutes after it.
  const posts = [-1, 1, 30].map((minutes) =>
    buildPost({ id: `post${minutes}`, create_at: Date.parse(beginning) + minutes * 60_000 }),
  );
  const lines = makeGetRows(0)(seedChannel(posts)).filter(isDateLine);
  // Formatting has to happen while the zone is still set, or the timestamps could read as other
  // days.
  expect(lines.map((line) => formatDay("en", getDateForDateLine(line)))).toEqual(expected);
  vi.unstubAllEnvs();
});

it("sums up who did what in a combined row, without posts that are gone", () => {
  const getCombinedPost = makeGenerateCombinedPost();
  const post = getCombinedPost(channel, "user-activity-gone_added_joined");
  // "gone" has no record and is skipped. The time is that of the oldest post, and messageData runs
  // from old to new although the ids run the other way. For "added" the user is "cy", who was
  // added, and "ada" is the actor.
  expect(post).toMatchObject({
    channel_id: "town",
    create_at: at(14, 9),
    type: "system_combined_user_activity",
    system_post_ids: ["added", "joined"],
    props: {
      user_activity: {
        allUserIds: ["cy", "ada", "bob"],
        allUsernames: [],
        messageData: [
          { postType: "system_join_channel", userIds: ["bob"] },
          { postType: "system_add_to_channel", userIds: ["cy"], actorId: "ada" },
        ],
      },
    },
  });
  // The record of posts is new but holds the same posts, so the combined post must be the same
  // object.
  const changedElsewhere = seedState({ posts: { posts: keyById(...history) } }, channel);
  expect(getCombinedPost(changedElsewhere, "user-activity-gone_added_joined")).toBe(post);
});

it("gives each found post the line of its day, but leaves out what the user has deleted", () => {
  const state = seedChannel([
    buildPost({ id: "one", create_at: at(14, 9) }),
    buildPost({ id: "taken_back", user_id: "me", state: "DELETED", create_at: at(14, 10) }),
    buildPost({ id: "taken_away", user_id: "ada", state: "DELETED", create_at: at(14, 11) }),
  ]);
  // The number after "index" is the place in the ids given: "one" has 3 because "unknown" and
  // "taken_back" are counted though they get no row. It also keeps the two lines of the same day
  // apart.
  expect(makePreparePostIdsForSearchPosts()(state, ["taken_away", "unknown", "taken_back", "one"])).toEqual([
    `${dateLine(14)}-index-0`,
    "taken_away",
    `${dateLine(14)}-index-3`,
    "one",
  ]);
});
