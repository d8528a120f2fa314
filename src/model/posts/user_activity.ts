/*
 * Sums up a run of system posts as data for one summary. The posts are first gathered by type, and
 * by actor too where the type has targets. The groups are then flattened into the ids and names of
 * the people involved, and into one message per group, ordered by the priority table.
 */
import { Posts } from "@/model/constants/posts";
import type { PostRecord, UserActivityData, UserActivityMessage } from "@/model/types/posts";

const { POST_TYPES } = Posts;

/** The types whose poster did something to another user. */
const TARGETED_POST_TYPES: readonly string[] = [
  POST_TYPES.ADD_TO_TEAM,
  POST_TYPES.ADD_TO_CHANNEL,
  POST_TYPES.REMOVE_FROM_CHANNEL,
];

/** The order in which a summary tells what happened. */
export const postTypePriority: Readonly<Record<string, number>> = Object.fromEntries(
  [
    POST_TYPES.JOIN_TEAM,
    POST_TYPES.ADD_TO_TEAM,
    POST_TYPES.LEAVE_TEAM,
    POST_TYPES.REMOVE_FROM_TEAM,
    POST_TYPES.JOIN_CHANNEL,
    POST_TYPES.ADD_TO_CHANNEL,
    POST_TYPES.LEAVE_CHANNEL,
    POST_TYPES.REMOVE_FROM_CHANNEL,
    POST_TYPES.PURPOSE_CHANGE,
    POST_TYPES.HEADER_CHANGE,
    POST_TYPES.JOIN_LEAVE,
    POST_TYPES.DISPLAYNAME_CHANGE,
    POST_TYPES.CONVERT_CHANNEL,
    POST_TYPES.CHANNEL_DELETED,
    POST_TYPES.ADD_REMOVE,
    POST_TYPES.EPHEMERAL,
  ].map((postType, priority) => [postType, priority]),
);

/**
 * A type missing from the table counts as 0, level with JOIN_TEAM, and so sorts to the front. The
 * sort is stable: messages of equal priority keep the order of their groups.
 */
export function comparePostTypes(a: UserActivityMessage, b: UserActivityMessage): number {
  return (postTypePriority[a.postType] ?? 0) - (postTypePriority[b.postType] ?? 0);
}

interface Group {
  postType: string;
  actorId?: string;
  userIds: Set<string>;
  usernames: Set<string>;
}

function getText(...candidates: unknown[]): string | undefined {
  return candidates.find(
    (candidate): candidate is string => typeof candidate === "string" && candidate !== "",
  );
}

/** One group for each type of post, or for each actor of a type that has targets. */
function groupPosts(posts: readonly PostRecord[]): Group[] {
  // Keyed by type, then by actor. Types without targets use the single key undefined, so their
  // posts share one group. Maps keep insertion order, so the groups of a type come out side by
  // side, the earliest first.
  const groupsByType = new Map<string, Map<string | undefined, Group>>();
  for (const { type: postType, user_id, props = {} } of posts) {
    const isTargeted = TARGETED_POST_TYPES.includes(postType);
    const actorId = isTargeted ? user_id : undefined;
    const groups = groupsByType.get(postType) ?? new Map<string | undefined, Group>();
    groupsByType.set(postType, groups);
    const group = groups.get(actorId) ?? {
      postType,
      ...(isTargeted && { actorId: user_id }),
      userIds: new Set(),
      usernames: new Set(),
    };
    groups.set(actorId, group);
    // In a targeted post user_id is the actor, so the person affected has to come from the props.
    // These can hold values of other kinds, hence getText, which passes over whatever isn't a
    // non-empty text.
    const userId = isTargeted ? getText(props.addedUserId, props.removedUserId) : user_id;
    const username = getText(props.addedUsername, props.removedUsername);
    // The name counts only where no id is known, so one post never enters a person twice. If u1
    // adds u2, u3 and u2 again, one group results, with the ids u2 and u3. A post with neither id
    // nor name still leaves its group, perhaps with empty sets.
    if (userId) {
      group.userIds.add(userId);
    } else if (username) {
      group.usernames.add(username);
    }
  }
  return [...groupsByType.values()].flatMap((groups) => [...groups.values()]);
}

/** Who did what, summed up over posts of joins, leaves, additions and removals. */
export function combineUserActivitySystemPost(
  posts: readonly PostRecord[] | undefined,
): UserActivityData | undefined {
  if (!posts?.length) {
    return undefined;
  }
  const groups = groupPosts(posts);
  return {
    allUserIds: [
      ...new Set(groups.flatMap(({ userIds, actorId }) => [...userIds, ...(actorId ? [actorId] : [])])),
    ],
    allUsernames: [...new Set(groups.flatMap(({ usernames }) => [...usernames]))],
    messageData: groups
      .map(({ userIds, usernames, ...message }) => ({ ...message, userIds: [...usernames, ...userIds] }))
      .sort(comparePostTypes),
  };
}
