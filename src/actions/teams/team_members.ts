/*
 * Fetches the given members of a team and stores them.
 */
import { callServer } from "@/actions/conventions";
import { loadMissingPeople } from "@/actions/people/missing_people";
import { Vadivi4 } from "@/client/vadivi4";
import { TeamTypes } from "@/state/action_types/teams";

export const getTeamMembersByIds = (teamId: string, userIds: string[]) =>
  callServer({
    call: (dispatch) => {
      // Not awaited: the lookup of missing people starts first but doesn't hold up the members.
      dispatch(loadMissingPeople({ ids: userIds }));
      return Vadivi4.getTeamMembersByIds(teamId, userIds);
    },
    records: (data) => [{ type: TeamTypes.RECEIVED_MEMBERS_IN_TEAM, data }],
  });
