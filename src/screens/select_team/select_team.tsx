/*
 * Shows the teams that can be joined and takes the user into the one tapped. The pages only drive
 * the fetching and its status; the rows come from the store through getJoinableTeams. A tap runs
 * join, which swaps the list for a loading view, asks the server, and only then changes the team
 * and leaves the screen. How it leaves depends on userWithoutTeams: a user without teams gets a
 * fresh Channel screen, others return to what lies under the modal.
 */
import { useState } from "react";
import { View } from "react-native";
import { logout } from "@/actions/session/session";
import { handleTeamChange } from "@/actions/teams/team_view";
import { getTeams, joinTeam } from "@/actions/teams/teams";
import { alertError } from "@/components/alert_host/error_alerts";
import { CustomList } from "@/components/custom_list/custom_list";
import { byNumber } from "@/components/custom_list/pages";
import { usePages } from "@/components/custom_list/use_pages";
import { Loading } from "@/components/loading";
import { LocalizedText } from "@/components/localized_text";
import { Navigator } from "@/components/navigator/navigator";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { TeamsNotFound } from "@/components/teams_not_found";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import type { TeamRecord } from "@/model/types/teams";
import { afterInteractions } from "@/platform/views/interactions";
import { TeamRow } from "@/screens/select_team/team_row";
import { getJoinableTeams } from "@/selectors/teams";
import { takeStep } from "@/utils/steps";
import { useTapGuard } from "@/utils/tap_guard";

/** The teams that the user may join. */
export function SelectTeam({ currentUrl, userWithoutTeams = false }: ScreenProps["SelectTeam"]) {
  const dispatch = useDispatch();
  const { dismissModal } = useScreen();
  const styles = getStyles(useTheme());
  const teams = useSelector(getJoinableTeams);
  // The items that usePages gathers are not read here: a fetched team becomes a row once it is in
  // the store and getJoinableTeams lets it through.
  const pages = usePages(byNumber((page) => dispatch(getTeams(page, General.TEAMS_CHUNK_SIZE))));
  const [isJoining, setIsJoining] = useState(false);

  useScreenEvents({
    barButtons: {
      "close-teams": () => void dismissModal(),
      logout: () => afterInteractions(() => void dispatch(logout())),
    },
  });

  // Joining needs both the invite_id and the id of the team, while display_name serves only as the
  // title of an error alert.
  const join = useTapGuard(async ({ id, invite_id, display_name }: TeamRecord) => {
    // Taken before the request, because way.aborted is looked at after the wait to learn whether
    // this step still counts.
    const way = takeStep();
    setIsJoining(true);
    const { error } = await dispatch(joinTeam(invite_id, id));
    if (error) {
      alertError(display_name, error);
    }
    // An aborted step ends here even if the server let the user in: the current team stays as it
    // was and the list comes back. An error has been shown by then, aborted or not.
    if (error || way.aborted) {
      setIsJoining(false);
      return;
    }
    // From here on isJoining stays true, so the loading view remains until the screen is gone and
    // no second team can be tapped.
    dispatch(handleTeamChange(id));
    if (userWithoutTeams) {
      void Navigator.resetTo({
        screen: "Channel",
        animationType: "none",
        navigatorStyle: { barHidden: true },
      });
    } else {
      AppEventEmitter.emit("close_channel_drawer");
      afterInteractions(() => void dismissModal());
    }
  });

  // Both early returns stand below all the hooks, which React needs to run in the same order at
  // each render.
  if (isJoining) {
    return <Loading />;
  }
  // A failed load replaces the whole list, even if the store already holds teams to join.
  if (pages.status === "failed") {
    return <TeamsNotFound onRetry={pages.retry} />;
  }
  return (
    <View style={styles.page}>
      <View style={styles.heading}>
        <LocalizedText
          id="mobile.select_team.join_open"
          defaultMessage="Open teams you can join"
          role="heading"
          aria-level={2}
          style={styles.title}
        />
        <View style={styles.rule} />
      </View>
      <CustomList
        data={teams}
        renderItem={({ item }) => <TeamRow team={item} serverName={currentUrl} onPress={() => join(item)} />}
        shouldRenderSeparator={false}
        pages={pages}
        loadingComponent={<Loading style={styles.loading} />}
        noResults={
          <View style={styles.nothing}>
            <LocalizedText
              id="mobile.select_team.no_teams"
              defaultMessage="There are no available teams for you to join."
              style={styles.nothingText}
            />
          </View>
        }
        hasPullToRefresh
      />
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  page: { flex: 1, backgroundColor: centerChannelBg },
  heading: {
    flexDirection: "row",
    alignItems: "center",
    marginTop: 20,
    marginBottom: 10,
    marginHorizontal: 16,
  },
  title: { fontSize: 13, color: fadeText(centerChannelColor) },
  rule: { flex: 1, height: 1, marginLeft: 10, backgroundColor: changeOpacity(centerChannelColor, 0.2) },
  loading: { padding: 20 },
  nothing: { margin: 16 },
  nothingText: { fontSize: 14, color: centerChannelColor },
}));
