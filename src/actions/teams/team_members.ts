import { callServer } from "@/actions/conventions";
import { getProfilesByIds, getStatusesByIds } from "@/actions/people/users";
import { Vadivi4 } from "@/client/vadivi4";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";

const { RECEIVED_MEMBERS_IN_TEAM } = TeamTypes;
/** Starts to load the profiles and statuses that the state lacks. */
export function loadUnknownPeople(userIds: string[]): Operation {
  return (dispatch, getState) => {
    const { currentUserId, profiles, statuses } = getState().entities.users;
    const others = [...new Set(userIds)].filter((id) => id !== currentUserId);
    const nameless = others.filter((id) => !profiles[id]);
    const unseen = others.filter((id) => !statuses[id]);
    if (nameless.length > 0) {
      dispatch(getProfilesByIds(nameless));
    }
    if (unseen.length > 0) {
      dispatch(getStatusesByIds(unseen));
    }
  };
}

export const getTeamMembersByIds = (teamId: string, userIds: string[]) =>
  callServer({
    call: (dispatch) => {
      dispatch(loadUnknownPeople(userIds));
      return Vadivi4.getTeamMembersByIds(teamId, userIds);
    },
    records: (data) => [{ type: RECEIVED_MEMBERS_IN_TEAM, data }],
  });
