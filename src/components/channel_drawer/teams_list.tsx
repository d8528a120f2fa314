/*
 * Draws the drawer page that lists the user's teams in sorted order, with a header button for
 * choosing another one when there are any left to join. A tap on a row comes back here as a team
 * id, and selectTeam restarts the telemetry and hands both the switch and the closing of the
 * drawer to the next frame. The header button opens a modal instead and doesn't close the drawer
 * itself. What is drawn comes from selectors, while the handlers ask getState for what holds at
 * the moment of the tap.
 */
import { ScrollView, View } from "react-native";
import { handleTeamChange } from "@/actions/teams/team_view";
import { LoadTimeCounters } from "@/client/analytics";
import { TeamsListItem } from "@/components/channel_drawer/teams_list_item";
import { LocalizedText } from "@/components/localized_text";
import { Navigator } from "@/components/navigator/navigator";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { ViewTypes } from "@/model/constants/view";
import { removeProtocol } from "@/model/links/url_utils";
import { getCurrentLocale, getCurrentTeamId } from "@/selectors/common";
import { getCurrentUrl } from "@/selectors/general";
import { getJoinableTeamIds, getMySortedTeamIds } from "@/selectors/teams";
import { takeStep } from "@/utils/steps";
import { useTapGuard } from "@/utils/tap_guard";
import { Telemetry } from "@/utils/telemetry";

const SELECT_TEAM = { id: "mobile.routes.selectTeam", defaultMessage: "Select Account" };

/** The drawer's page with the user's teams. */
export function TeamsList({ closeChannelDrawer }: { closeChannelDrawer: () => void }) {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const styles = getStyles(useTheme());
  const teamIds = useSelector((state) => getMySortedTeamIds(state, getCurrentLocale(state)));
  // Selects a boolean instead of the ids, so this value asks for a new render only when the button
  // has to come or go, not at every change among the joinable teams.
  const hasOtherJoinableTeams = useSelector((state) => getJoinableTeamIds(state).length > 0);

  // Runs for the team that is already current as well: nothing is measured then, but the change is
  // still dispatched and the drawer closes.
  const selectTeam = (teamId: string) => {
    takeStep();
    // Settled at the tap and kept for the frame callback, so both measurements go by the same
    // answer.
    const isOther = teamId !== getCurrentTeamId(getState());
    if (isOther) {
      Telemetry.reset();
      Telemetry.start(["team:switch"]);
    }
    requestAnimationFrame(() => {
      if (isOther) {
        // Stamped right before the dispatch, so the wait for the frame doesn't count as loading
        // time.
        LoadTimeCounters.teamSwitch = Date.now();
      }
      dispatch(handleTeamChange(teamId));
      closeChannelDrawer();
    });
  };
  const goToSelectTeam = useTapGuard(() =>
    Navigator.showModal({
      screen: "SelectTeam",
      title: SELECT_TEAM,
      navigatorButtons: { left: { id: "close-teams", icon: { type: "material", name: "close" } } },
      passProps: { currentUrl: removeProtocol(getCurrentUrl(getState())) },
    }),
  );
  return (
    <View style={styles.page}>
      <View style={styles.header}>
        <LocalizedText
          id="mobile.drawer.teamsTitle"
          defaultMessage="Accounts"
          role="heading"
          aria-level={2}
          style={styles.title}
        />
        {hasOtherJoinableTeams && (
          <Touchable label={SELECT_TEAM} onPress={goToSelectTeam} style={styles.add}>
            <VectorIcon type="material" name="add" size={24} style={styles.plus} />
          </Touchable>
        )}
      </View>
      <ScrollView contentContainerStyle={styles.list}>
        {teamIds.map((id) => (
          <TeamsListItem key={id} teamId={id} selectTeam={selectTeam} />
        ))}
      </ScrollView>
    </View>
  );
}

/**
 * The title's side margins of 56 equal the width of the add button, so a long title never runs
 * under it, and having them on both sides keeps the text centred whether or not the button is
 * there.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  page: { flex: 1 },
  header: {
    height: ViewTypes.ANDROID_TOP_PORTRAIT,
    justifyContent: "center",
    borderBottomWidth: 1,
    borderBottomColor: changeOpacity(theme.sidebarHeaderTextColor, 0.1),
  },
  title: {
    marginHorizontal: 56,
    textAlign: "center",
    fontSize: 18,
    fontWeight: "600",
    color: theme.sidebarHeaderTextColor,
  },
  add: {
    position: "absolute",
    top: 0,
    bottom: 0,
    right: 0,
    width: 56,
    alignItems: "center",
    justifyContent: "center",
  },
  plus: { color: theme.sidebarHeaderTextColor },
  list: { paddingVertical: 8 },
}));
