import {
  isDirectChannel,
  isGroupChannel,
  isOpenChannel,
  isPrivateChannel,
} from "@/model/channels/channel_utils";
import type { ChannelRecord } from "@/model/types/channels";
import { getChannelsInCurrentTeam, getOtherChannels } from "@/selectors/channels";
import { getAllChannels, getMyChannelMemberships } from "@/selectors/common";
import { showsArchivedChannels } from "@/selectors/general";
import { createIdsSelector } from "@/selectors/memoize";
import { getAllDirectChannelIds } from "@/selectors/sidebar_channels";
import type { StoreState } from "@/state/types/store";

const getTerm = (_state: StoreState, term: string) => term;

const getJoinableChannels = (state: StoreState) => getOtherChannels(state, showsArchivedChannels(state));

/** The case of letters counts. */
const startsWith =
  (term: string) =>
  ({ name, display_name }: ChannelRecord): boolean =>
    name.startsWith(term) || display_name.startsWith(term);

const getId = ({ id }: ChannelRecord) => id;

/** Finds public and private channels that the user is in. */
export const filterMyChannels = createIdsSelector(
  [getChannelsInCurrentTeam, getMyChannelMemberships, getTerm],
  (channels, members, term) =>
    channels
      .filter(({ id }) => members[id])
      .filter(startsWith(term))
      .map(getId),
);

/** Finds public channels of the team that the user isn't in. */
export const filterOtherChannels = createIdsSelector([getJoinableChannels, getTerm], (channels, term) =>
  channels.filter(startsWith(term)).map(getId),
);

const makeFilterForSearch = (isWanted: (channel: ChannelRecord) => boolean) =>
  createIdsSelector(
    [getChannelsInCurrentTeam, showsArchivedChannels, getTerm],
    (channels, withArchived, term) =>
      channels
        .filter((channel) => isWanted(channel) && (withArchived || channel.delete_at === 0))
        .filter(startsWith(term))
        .map(getId),
  );

/** These find channels of the team whether or not the user is in them. */
export const filterPublicChannels = makeFilterForSearch(isOpenChannel);
export const filterPrivateChannels = makeFilterForSearch(isPrivateChannel);

/** The server names a conversation of two only when it is searched for. */
export const getChannelNameForSearchAutocomplete = (state: StoreState, channelId: string): string =>
  getAllChannels(state)[channelId]?.display_name ?? "";

const withoutBlanks = (text: string) => text.replaceAll(" ", "");

/** Finds conversations within the organisation. */
export const filterDirectAndGroupMessages = createIdsSelector(
  [getAllDirectChannelIds, getAllChannels, getMyChannelMemberships, getTerm],
  (ids, channels, members, term) =>
    ids.filter((id) => {
      const channel = members[id] && channels[id];
      if (!channel?.display_name) {
        return false;
      }
      const { name, display_name } = channel;
      return isGroupChannel(channel)
        ? name.startsWith(term) || withoutBlanks(display_name).startsWith(term)
        : isDirectChannel(channel) && display_name.startsWith(term);
    }),
);
