/*
 * Gets the suggestion lists ready before they are needed, after running interactions have ended.
 * One effect asks the server for what the state lacks, the other runs the selectors with an empty
 * term just so that they remember the results. Answers to the first change what the second depends
 * on, so the lists are prepared again with the new data.
 */
import { useEffect } from "react";
import { loadCommandsIfNecessary } from "@/actions/integrations/integrations";
import { autocompleteUsers } from "@/actions/people/users";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { afterInteractions } from "@/platform/views/interactions";
import { getChannelSetInCurrentTeam } from "@/selectors/channels";
import { getCurrentTeamId, getUsers } from "@/selectors/common";
import { getOfferedCommands } from "@/selectors/integrations";
import { filterMyChannels, filterOtherChannels } from "@/selectors/suggested_channels";
import { filterMembersInChannel, filterMembersNotInChannel } from "@/selectors/suggested_people";
import { getUserIdsInChannels } from "@/selectors/users";

/**
 * Has everything at hand that the first key shows. With thousands of people and channels it takes longer than a key may
 * take to put them in order; the selectors remember it.
 */
export function usePreparedLists(channelId: string): void {
  const dispatch = useDispatch();
  const { getState } = useStore();
  // This and the next two values are not used directly; they make the second effect run again when
  // its lists are out of date.
  const profiles = useSelector(getUsers);
  const memberIds = useSelector((state) => getUserIdsInChannels(state)[channelId]);
  const teamChannelIds = useSelector(getChannelSetInCurrentTeam);
  const teamId = useSelector(getCurrentTeamId);
  useEffect(
    () =>
      afterInteractions(() => {
        // Looks at the state when the callback runs, not when the effect starts, so members that
        // have arrived meanwhile are not asked for again.
        if (filterMembersInChannel(getState(), channelId, "").length === 0) {
          void dispatch(autocompleteUsers("", teamId, channelId));
        }
        if (getOfferedCommands(getState()).length === 0) {
          void dispatch(loadCommandsIfNecessary(teamId));
        }
      }),
    [teamId, channelId],
  );
  useEffect(
    () =>
      afterInteractions(() => {
        // All four selectors get the same state. Their results are dropped on purpose, and the
        // empty term must match what the first key asks for.
        const state = getState();
        filterMembersInChannel(state, channelId, "");
        filterMembersNotInChannel(state, channelId, "");
        filterMyChannels(state, "");
        filterOtherChannels(state, "");
      }),
    [profiles, memberIds, teamChannelIds, channelId],
  );
}
