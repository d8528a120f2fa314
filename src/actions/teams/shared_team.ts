import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { loadProfilesAndTeamMembersForDMSidebar } from "@/actions/people/sidebar_people";
import { sortChannelsByDisplayName } from "@/model/channels/channel_order";
import { getChannelsNameMapInTeam, getRedirectChannelNameForTeam } from "@/selectors/channels";
import { getCurrentUserLocale, getMyChannelMemberships } from "@/selectors/common";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, Operation } from "@/state/types/actions";

/** The team whose channels are offered to what another app shares. */
export const extensionSelectTeamId = (teamId: string): ActionRecord => ({
  type: ViewActionTypes.EXTENSION_SELECTED_TEAM_ID,
  data: teamId,
});

/** Loads the user's channels of a team, and gives the one to begin with, if there is any. */
export function getTeamChannels(teamId: string): Operation<Promise<string | undefined>> {
  return async (dispatch, getState) => {
    await dispatch(fetchMyChannelsAndMembers(teamId));
    await dispatch(loadProfilesAndTeamMembersForDMSidebar(teamId));
    const state = getState();
    const members = getMyChannelMemberships(state);
    const locale = getCurrentUserLocale(state);
    const mine = Object.values(getChannelsNameMapInTeam(state, teamId))
      .filter(({ id, delete_at }) => members[id] && delete_at === 0)
      .sort((a, b) => sortChannelsByDisplayName(locale, a, b));
    const landingName = getRedirectChannelNameForTeam(state, teamId);
    return (mine.find(({ name }) => name === landingName) ?? mine[0])?.id;
  };
}
