import { useEffect } from "react";
import { openTeam, selectDefaultTeam } from "@/actions/teams/team_view";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { getCurrentTeamId } from "@/selectors/common";
import { getCurrentTeamMembership, getMyTeamsCount } from "@/selectors/teams";

/** Opens each team that becomes the current one. Returns how to try again. */
export function useTeamChannels(): () => void {
  const dispatch = useDispatch();
  const teamId = useSelector(getCurrentTeamId);
  // Held since before the user was taken out of it.
  const isLost = useSelector((state) => getMyTeamsCount(state) > 0 && !getCurrentTeamMembership(state));
  const open = () => void dispatch(openTeam(teamId));
  const chooseTeam = () => void dispatch(selectDefaultTeam());

  useEffect(() => {
    if (teamId && !isLost) {
      open();
    }
  }, [teamId]);
  useEffect(() => {
    if (!teamId || isLost) {
      chooseTeam();
    }
  }, [isLost]);
  useAppEvent("leave_team", chooseTeam);
  return open;
}
