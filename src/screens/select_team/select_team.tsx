import { useEffect, useEffectEvent, useRef, useState } from "react";
import { View } from "react-native";
import { useDispatch, useSelector } from "react-redux";
import { logout } from "@/actions/session/session";
import { handleTeamChange } from "@/actions/teams/team_view";
import { getTeams, joinTeam } from "@/actions/teams/teams";
import { Alert } from "@/components/alert_host/alert";
import { Loading } from "@/components/loading";
import { LocalizedText } from "@/components/localized_text";
import { Navigator } from "@/components/navigator/navigator";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { ThemedStatusBar } from "@/components/screen_container/themed_status_bar";
import { TeamsNotFound } from "@/components/teams_not_found";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { CustomList } from "@/components/user_list/custom_list";
import { General } from "@/model/constants/general";
import { RequestStatus } from "@/model/constants/request_status";
import type { TeamRecord } from "@/model/types/teams";
import { afterInteractions } from "@/platform/views/interactions";
import { TeamRow } from "@/screens/select_team/team_row";
import { getJoinableTeams } from "@/selectors/teams";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { AppEventEmitter } from "@/utils/app_event_emitter";
import { useTapGuard } from "@/utils/tap_guard";

/** Loads the server's teams page by page. */
function useTeamPages() {
  const dispatch = useDispatch<Dispatch>();
  const nextPage = useRef(0);
  const isBusy = useRef(false);
  const [isLoading, setIsLoading] = useState(true);
  const [isRefreshing, setIsRefreshing] = useState(false);

  const loadMore = async () => {
    // The list asks again and again while its end is near.
    if (isBusy.current) {
      return;
    }
    isBusy.current = true;
    setIsLoading(true);
    const { data } = await dispatch(getTeams(nextPage.current, General.TEAMS_CHUNK_SIZE));
    if (data) {
      nextPage.current += 1;
    }
    isBusy.current = false;
    setIsLoading(false);
    setIsRefreshing(false);
  };
  const refresh = () => {
    nextPage.current = 0;
    setIsRefreshing(true);
    void loadMore();
  };
  const start = useEffectEvent(loadMore);
  useEffect(() => void start(), []);
  return { isLoading, isRefreshing, loadMore, refresh };
}

interface SelectTeamProps {
  /** The server's address without its scheme. */
  currentUrl: string;
  /** For somebody who can do nothing else before joining a team. */
  userWithoutTeams?: boolean;
}

/** The teams that the user may join. */
export function SelectTeam({ currentUrl, userWithoutTeams = false }: SelectTeamProps) {
  const dispatch = useDispatch<Dispatch>();
  const { dismissModal } = useScreen();
  const styles = getStyles(useTheme());
  const teams = useSelector(getJoinableTeams);
  const hasFailed = useSelector(
    (state: StoreState) => state.requests.teams.getTeams.status === RequestStatus.FAILURE,
  );
  const { isLoading, isRefreshing, loadMore, refresh } = useTeamPages();
  const [isJoining, setIsJoining] = useState(false);

  useScreenEvents({
    barButtons: {
      "close-teams": () => void dismissModal(),
      logout: () => afterInteractions(() => void dispatch(logout())),
    },
  });

  const join = useTapGuard(async ({ id, invite_id }: TeamRecord) => {
    setIsJoining(true);
    const { error } = await dispatch(joinTeam(invite_id, id));
    if (error) {
      Alert.alert(error.message ?? "");
      setIsJoining(false);
      return;
    }
    dispatch(handleTeamChange(id));
    if (userWithoutTeams) {
      void Navigator.resetTo({
        screen: "Channel",
        animationType: "none",
        navigatorStyle: { barHidden: true },
        passProps: { disableTermsModal: true },
      });
    } else {
      AppEventEmitter.emit("close_channel_drawer");
      afterInteractions(() => void dismissModal());
    }
  });

  if (isJoining) {
    return <Loading />;
  }
  if (hasFailed) {
    return <TeamsNotFound onRetry={loadMore} />;
  }
  return (
    <View style={styles.page}>
      <ThemedStatusBar />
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
        loading={isLoading}
        loadingComponent={<Loading style={styles.loading} />}
        noResults={
          isLoading ? null : (
            <LocalizedText
              id="mobile.select_team.no_teams"
              defaultMessage="There are no available teams for you to join."
              style={styles.nothing}
            />
          )
        }
        onLoadMore={loadMore}
        refreshing={isRefreshing}
        onRefresh={refresh}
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
  title: { fontSize: 13, color: changeOpacity(centerChannelColor, 0.5) },
  rule: { flex: 1, height: 1, marginLeft: 10, backgroundColor: changeOpacity(centerChannelColor, 0.2) },
  loading: { padding: 20 },
  nothing: { margin: 16, fontSize: 14, color: centerChannelColor },
}));
