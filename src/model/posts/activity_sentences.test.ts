/*
 * Runs notices through getActivitySentences as the reader ada sees them. Most cases flatten each
 * sentence to one line of text, so that wording, order and the reader's own part are compared
 * together; the last looks at the ids instead.
 */
import { expect, it } from "vitest";
import { getActivitySentences } from "@/model/posts/activity_sentences";
import type { UserActivityMessage } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";

/**
 * The cast is enough because only the id and username of a profile are read.
 */
const profiles = ["ada", "bob", "eve"].map((username) => ({ id: `${username}-id`, username }) as UserRecord);

/**
 * "zoe" has a name but no profile, so notices can mean her only by that name.
 */
const tell = (messageData: UserActivityMessage[], showJoinLeave = true) =>
  getActivitySentences(
    { allUserIds: [], allUsernames: ["zoe"], messageData },
    {
      userId: "ada-id",
      username: "ada",
      you: "You",
      innerYou: "you",
      someone: "Someone",
      profiles,
      showJoinLeave,
    },
  );

/**
 * Empty parts drop out, so a join without an actor reads "joined_channel | You".
 */
const describe = (messages: UserActivityMessage[], showJoinLeave?: boolean) =>
  tell(messages, showJoinLeave).map(({ change, names, actor, isAboutReader }) =>
    [change, names.join(" "), actor, isAboutReader && "about the reader"].filter(Boolean).join(" | "),
  );

it.each<[string, UserActivityMessage[], string[]]>([
  [
    "the reader alone",
    [{ postType: "system_join_channel", userIds: ["ada-id"] }],
    ["joined_channel | You | about the reader"],
  ],
  [
    "the reader first",
    [{ postType: "system_join_team", userIds: ["bob-id", "ada"] }],
    ["joined_team | You @bob"],
  ],
  [
    "the reader as the one who acted, and people known only by name or not at all",
    [{ postType: "system_add_to_channel", userIds: ["zoe", "stranger-id"], actorId: "ada-id" }],
    ["added_to_channel | @zoe Someone | you"],
  ],
  [
    "all removals at the end, each person once",
    [
      { postType: "system_remove_from_channel", userIds: ["bob-id"], actorId: "eve-id" },
      { postType: "system_remove_from_channel", userIds: ["bob-id", "eve-id"], actorId: "zoe" },
      { postType: "system_leave_channel", userIds: ["eve-id"] },
    ],
    ["left_channel | @eve", "removed_from_channel | @bob @eve | you"],
  ],
])("tells of %s", (_case, messages, expected) => {
  expect(describe(messages)).toEqual(expected);
});

it("spares who hides such notices all that is neither by nor about them", () => {
  // The first notice vanishes, the second shrinks to ada-id, and the third stays whole because ada
  // acted.
  const messages = [
    { postType: "system_join_channel", userIds: ["bob-id", "eve-id"] },
    { postType: "system_add_to_channel", userIds: ["bob-id", "ada-id"], actorId: "eve-id" },
    { postType: "system_add_to_channel", userIds: ["eve-id"], actorId: "ada-id" },
  ];
  expect(describe(messages, false)).toEqual([
    "added_to_channel | You | @eve | about the reader",
    "added_to_channel | @eve | you",
  ]);
});

it("tells apart what two people did whom the app doesn't know yet", () => {
  const messages = ["stranger-id", "other-id"].map((actorId) => ({
    postType: "system_add_to_channel",
    userIds: ["bob-id"],
    actorId,
  }));
  // Both actors read "Someone", so the ids must come from actorId, not from the names shown.
  expect(new Set(tell(messages).map(({ id }) => id)).size).toBe(2);
});
