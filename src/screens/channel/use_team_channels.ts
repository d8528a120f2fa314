import { useEffect, useEffectEvent } from "react";
import { useDispatch, useSelector, useStore } from "react-redux";
import { loadChannelsIfNecessary, selectInitialChannel } from "@/actions/channels/channel_view";
import { loadProfilesAndTeamMembersForDMSidebar } from "@/actions/people/sidebar_people";
import { selectDefaultTeam } from "@/actions/teams/team_view";
import { ProcessFlags } from "@/client/process_flags";
import { useAppEvent } from "@/components/use_app_event";
import { getCurrentTeamId } from "@/selectors/common";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** Loads the channels of each team that becomes the current one, and opens one of them. Returns how to try again. */
export function useTeamChannels(): () => void {
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<StoreState>();
  const teamId = useSelector(getCurrentTeamId);

  const loadChannels = async () => {
    await dispatch(loadChannelsIfNecessary(teamId));
    // The user may have gone on to another team, whose channels have a load of their own.
    if (getCurrentTeamId(getState()) !== teamId) {
      return;
    }
    if (ProcessFlags.appStartedFromPushNotification) {
      // The notification opens its channel itself.
      ProcessFlags.appStartedFromPushNotification = false;
    } else {
      void dispatch(selectInitialChannel(teamId));
    }
    // After the posts, for which the user is waiting.
    void dispatch(loadProfilesAndTeamMembersForDMSidebar(teamId));
  };
  const loadTeam = useEffectEvent(() => {
    if (teamId) {
      void loadChannels();
    }
  });
  useEffect(() => loadTeam(), [teamId]);

  const chooseTeam = () => void dispatch(selectDefaultTeam());
  const start = useEffectEvent(() => {
    if (!teamId) {
      chooseTeam();
    }
  });
  useEffect(() => start(), []);
  useAppEvent("leave_team", chooseTeam);
  return loadChannels;
}
