import { isChannelMuted, isDirectChannel } from "@/model/channels/channel_utils";
import type { ChannelRecord, ChannelType } from "@/model/types/channels";
import type { UserStatus } from "@/model/types/users";
import { makeGetChannel } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { getDraftForChannel } from "@/selectors/drafts";
import { getStatusForUserId, getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

/** A channel, or somebody with whom there may be no conversation yet: then `fake` is set and `id` is the person's. */
export interface ListedChannel
  extends Pick<ChannelRecord, "id" | "type" | "name" | "display_name" | "delete_at"> {
  teammate_id?: string;
  fake?: boolean;
}

export interface ChannelRow {
  type: ChannelType;
  name: string;
  fake: boolean;
  /** The other person in a conversation of two, and their presence. */
  teammateId: string | undefined;
  status: UserStatus | undefined;
  isCurrent: boolean;
  isArchived: boolean;
  isMuted: boolean;
  isBot: boolean;
  /** The user's conversation with themself. */
  isOwn: boolean;
  hasDraft: boolean;
  mentions: number;
}

function hasDraft(state: StoreState, channelId: string): boolean {
  const { draft, files } = getDraftForChannel(state, channelId);
  return draft.trim() !== "" || files.length > 0;
}

/** What the drawer's row of a channel shows: nothing while its name is not known. */
export function makeGetChannelRow() {
  const getChannel = makeGetChannel();
  return (state: StoreState, channelId: string, found?: ListedChannel): ChannelRow | undefined => {
    const channel: ListedChannel | undefined = found ?? getChannel(state, { id: channelId });
    if (!channel?.display_name) {
      return undefined;
    }
    const { teammate_id: teammateId } = channel;
    const isDirect = isDirectChannel(channel);
    const member = getMyChannelMemberships(state)[channelId];
    const isCurrent = channelId === getCurrentChannelId(state);
    return {
      type: channel.type,
      name: channel.display_name,
      fake: channel.fake === true,
      teammateId,
      status: teammateId ? getStatusForUserId(state, teammateId) : undefined,
      isCurrent,
      isArchived: channel.delete_at > 0,
      isMuted: isChannelMuted(member),
      isBot: isDirect && getUser(state, teammateId ?? "")?.is_bot === true,
      isOwn: isDirect && teammateId === getCurrentUserId(state),
      hasDraft: !isCurrent && hasDraft(state, channelId),
      mentions: member?.mention_count ?? 0,
    };
  };
}
