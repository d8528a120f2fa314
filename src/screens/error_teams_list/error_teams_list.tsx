/*
 * Offers a retry or a logout when there are no teams to show. A retry goes through the connection
 * state, the user's data and the default team in turn, then makes the channel screen the new root.
 */
import { useState } from "react";
import { connection } from "@/actions/session/device";
import { loadMe, logout } from "@/actions/session/session";
import { selectDefaultTeam } from "@/actions/teams/team_view";
import { Loading } from "@/components/loading";
import { Navigator } from "@/components/navigator/navigator";
import { useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch } from "@/components/store_hooks";
import { TeamsNotFound } from "@/components/teams_not_found";
import { afterInteractions } from "@/platform/views/interactions";

/** Stands alone while the user's teams cannot be loaded: try again, or log out. */
export function ErrorTeamsList() {
  const dispatch = useDispatch();
  const [isLoading, setIsLoading] = useState(false);
  // The logout waits for running interactions to finish, so that it doesn't compete with them.
  useScreenEvents({
    barButtons: { logout: () => afterInteractions(() => void dispatch(logout())) },
  });

  const retry = async () => {
    // Not set back afterwards, since the reset below replaces this screen.
    setIsLoading(true);
    await dispatch(connection(true));
    await dispatch(loadMe());
    // Has to come after loadMe has been awaited, because the choice depends on the data it loads.
    void dispatch(selectDefaultTeam());
    void Navigator.resetTo({
      screen: "Channel",
      animationType: "none",
      navigatorStyle: { barHidden: true },
    });
  };
  return isLoading ? <Loading /> : <TeamsNotFound onRetry={retry} />;
}
