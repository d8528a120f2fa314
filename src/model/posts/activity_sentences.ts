import { Posts } from "@/model/constants/posts";
import type { ActivityChange } from "@/model/posts/activity_texts";
import type { UserActivityData } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";

const { POST_TYPES } = Posts;

const CHANGES: Readonly<Record<string, ActivityChange>> = {
  [POST_TYPES.JOIN_TEAM]: "joined_team",
  [POST_TYPES.ADD_TO_TEAM]: "added_to_team",
  [POST_TYPES.LEAVE_TEAM]: "left_team",
  [POST_TYPES.REMOVE_FROM_TEAM]: "removed_from_team",
  [POST_TYPES.JOIN_CHANNEL]: "joined_channel",
  [POST_TYPES.ADD_TO_CHANNEL]: "added_to_channel",
  [POST_TYPES.LEAVE_CHANNEL]: "left_channel",
  [POST_TYPES.REMOVE_FROM_CHANNEL]: "removed_from_channel",
};

export interface ActivitySentence {
  /** Stays the same when the names of the people become known. */
  id: string;
  change: ActivityChange;
  /** Mentions, but for the reader, who comes first as "You". */
  names: string[];
  actor: string;
  /** It is about the reader alone. */
  isAboutReader: boolean;
}

interface ActivityReader {
  /** The reader's own id and username. */
  userId: string;
  username: string;
  /** The words for the reader, at the beginning of a sentence and within it, and for an unknown person. */
  you: string;
  innerYou: string;
  someone: string;
  profiles: readonly UserRecord[];
  showJoinLeave: boolean;
}

/** The sentences are read as markdown, and nothing else of it may get in with the names. */
const USERNAME = /^[\w.-]+$/;

/** Tells what people did, one sentence for each kind of change. */
export function getActivitySentences(
  { messageData, allUsernames }: UserActivityData,
  { userId, username, you, innerYou, someone, profiles, showJoinLeave }: ActivityReader,
): ActivitySentence[] {
  const usernames = new Map([
    ...allUsernames.map((name) => [name, name] as const),
    ...profiles.map((profile) => [profile.id, profile.username] as const),
  ]);
  /** Users are given by id, or by name where the notice knew only that. */
  const isReader = (user: string) => user !== "" && (user === userId || user === username);
  const getNames = (users: readonly string[]) => {
    const others = users
      .filter((user) => !isReader(user))
      .map((user) => {
        const name = usernames.get(user) ?? "";
        return USERNAME.test(name) ? `@${name}` : someone;
      });
    return users.some(isReader) ? [you, ...others] : others;
  };
  const tell = (postType: string, users: readonly string[], actorId = ""): ActivitySentence[] => {
    const change = CHANGES[postType];
    if (!change) {
      return [];
    }
    const [actor = ""] = actorId ? getNames([actorId]) : [];
    const names = getNames(users);
    const isAboutReader = names.length === 1 && users.some(isReader);
    const id = `${postType} ${actorId}`;
    return [{ id, change, names, actor: isReader(actorId) ? innerYou : actor, isAboutReader }];
  };

  const shown = messageData.flatMap((message) => {
    const isHidden = !showJoinLeave && !isReader(message.actorId ?? "");
    const userIds = isHidden ? message.userIds.filter(isReader) : message.userIds;
    return userIds.length > 0 ? [{ ...message, userIds }] : [];
  });
  const isRemoval = ({ postType }: { postType: string }) => postType === POST_TYPES.REMOVE_FROM_CHANNEL;
  const removed = new Set(shown.filter(isRemoval).flatMap(({ userIds }) => userIds));
  return [
    ...shown
      .filter((message) => !isRemoval(message))
      .flatMap(({ postType, userIds, actorId }) => tell(postType, userIds, actorId)),
    ...(removed.size > 0 ? tell(POST_TYPES.REMOVE_FROM_CHANNEL, [...removed], userId) : []),
  ];
}
