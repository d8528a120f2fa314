import { displayUsername } from "@/model/people/user_utils";
import { getUsers } from "@/selectors/common";
import { createIdsSelector } from "@/selectors/memoize";
import { getTeammateNameDisplaySetting } from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";

const getTypingUserIds = createIdsSelector(
  [(state: StoreState, channelId: string, rootId: string) => state.entities.typing[channelId + rootId]],
  (typedAt = {}) => Object.keys(typedAt),
);

/** The names of those who are writing in the channel or, with a root post's id, in that thread. */
export const getUsersTyping = createIdsSelector(
  [getTypingUserIds, getUsers, getTeammateNameDisplaySetting],
  (userIds, profiles, nameDisplay) => userIds.map((id) => displayUsername(profiles[id], nameDisplay)),
);
