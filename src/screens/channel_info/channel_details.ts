/*
 * Collects in one object what the info screen shows of the current channel and what the user may
 * do there. The kind of channel decides which fields can be filled: the bot flag is for direct
 * conversations, the access rule for outside ones. Without a current channel the result is
 * undefined, and lookups that the store can't answer yet leave their own field undefined.
 */
import {
  type CompletedChannel,
  isDirectChannel,
  isFavoriteChannel,
  isOutsideChannel,
} from "@/model/channels/channel_utils";
import type { ChatAccessRuleRecord } from "@/model/types/vendor";
import { canArchiveChannel } from "@/selectors/channel_permissions";
import { canManageChannelMembers, getCurrentChannel, getCurrentChannelStats } from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";
import { getChatAccessRule } from "@/selectors/contacts";
import { showsArchivedChannels } from "@/selectors/general";
import { getMyPreferences } from "@/selectors/preferences";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

export interface ChannelDetails {
  /** Of the one who looks at it. */
  userId: string;
  channel: CompletedChannel;
  /**
   * Missing until the store holds the creator's profile, which ChannelInfo asks for.
   */
  creatorName?: string;
  /** Not known at once. */
  memberCount?: number;
  isFavorite: boolean;
  /**
   * False for outside conversations and for channels bound to groups, whatever the user's
   * permissions are.
   */
  canManageMembers: boolean;
  canArchive: boolean;
  canViewArchived: boolean;
  /** The other one in a direct conversation. */
  isBot: boolean;
  /** For the other one in an outside conversation. */
  accessRule?: ChatAccessRuleRecord;
}

/** What there is to know of the current channel. */
export function getChannelDetails(state: StoreState): ChannelDetails | undefined {
  const channel = getCurrentChannel(state);
  if (!channel) {
    return undefined;
  }
  // The default gives the lookups below a plain string; isBot and accessRule use it only after the
  // type of the channel has been checked.
  const { id, creator_id, teammate_id = "", group_constrained } = channel;
  const isOutside = isOutsideChannel(channel);
  return {
    userId: getCurrentUserId(state),
    channel,
    creatorName: getUser(state, creator_id)?.username,
    memberCount: getCurrentChannelStats(state)?.member_count,
    isFavorite: isFavoriteChannel(getMyPreferences(state), id),
    canManageMembers: !isOutside && !group_constrained && canManageChannelMembers(state),
    canArchive: canArchiveChannel(state, channel),
    canViewArchived: showsArchivedChannels(state),
    isBot: isDirectChannel(channel) && getUser(state, teammate_id)?.is_bot === true,
    accessRule: isOutside ? getChatAccessRule(state, teammate_id) : undefined,
  };
}
