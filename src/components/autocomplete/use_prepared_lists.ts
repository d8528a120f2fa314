import { useEffect } from "react";
import { useSelector, useStore } from "react-redux";
import { afterInteractions } from "@/platform/views/interactions";
import { getChannelSetInCurrentTeam } from "@/selectors/channels";
import { filterMyChannels, filterOtherChannels } from "@/selectors/suggested_channels";
import { filterMembersInChannel, filterMembersNotInChannel } from "@/selectors/suggested_people";
import { getUserIdsInChannels, getUsers } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

/**
 * Puts people and channels in order before anybody asks for them. With thousands of them that takes longer than a key
 * may take; the selectors remember the order.
 */
export function usePreparedLists(channelId: string): void {
  const { getState } = useStore<StoreState>();
  const profiles = useSelector(getUsers);
  const memberIds = useSelector((state: StoreState) => getUserIdsInChannels(state)[channelId]);
  const teamChannelIds = useSelector(getChannelSetInCurrentTeam);
  useEffect(
    () =>
      afterInteractions(() => {
        const state = getState();
        filterMembersInChannel(state, channelId, "");
        filterMembersNotInChannel(state, channelId, "");
        filterMyChannels(state, "");
        filterOtherChannels(state, "");
      }),
    [profiles, memberIds, teamChannelIds, channelId, getState],
  );
}
