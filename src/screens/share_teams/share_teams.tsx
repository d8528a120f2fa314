/*
 * Lets the user pick the team that a share goes to. A press replaces the list with a loading sign
 * while the channels of that team are fetched. The choice is then written to the store, handed to
 * the share screen together with a channel id, and the list closes. If the user leaves before the
 * channels arrive, the earlier choice stands.
 */
import { useEffect, useRef, useState } from "react";
import { Text } from "react-native";
import { extensionSelectTeamId, getTeamChannels } from "@/actions/teams/shared_team";
import { CustomList } from "@/components/custom_list/custom_list";
import { ErrorBoundary } from "@/components/error_boundary";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { ShareFrame } from "@/components/share_frame";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { TeamIcon } from "@/components/team_icon/team_icon";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { getMySortedTeamIds, getTeam } from "@/selectors/teams";
import { useTapGuard } from "@/utils/tap_guard";

interface ShareTeamRowProps {
  teamId: string;
  isCurrent: boolean;
  onPress: () => void;
}

/**
 * Looks up its own team by id, so the list needs to pass only ids. The name also labels the row
 * for screen readers, and the current team is marked both by the check mark and by aria-current.
 */
function ShareTeamRow({ teamId, isCurrent, onPress }: ShareTeamRowProps) {
  const styles = getStyles(useTheme());
  const name = useSelector((state) => getTeam(state, teamId)?.display_name);
  return (
    <Touchable
      label={name}
      aria-current={isCurrent}
      onPress={onPress}
      style={styles.row}
      pressedStyle={styles.pressed}
    >
      <TeamIcon
        teamId={teamId}
        styleContainer={styles.icon}
        styleText={styles.initials}
        styleImage={styles.picture}
      />
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {isCurrent && <VectorIcon type="ion" name="md-checkmark" size={16} style={styles.check} />}
    </Touchable>
  );
}

function TeamChoice({ currentTeamId, onSelectTeam }: ScreenProps["ShareTeams"]) {
  const dispatch = useDispatch();
  const { pop } = useScreen();
  const teamIds = useSelector(getMySortedTeamIds);
  const [isLoading, setIsLoading] = useState(false);
  // A ref rather than state, because the waiting selection has to read it after the component is
  // gone.
  const hasLeft = useRef(false);
  useEffect(
    () => () => {
      hasLeft.current = true;
    },
    [],
  );
  const select = useTapGuard(async (teamId: string) => {
    // With the list out of the way, no second team can be pressed while the first is loading.
    setIsLoading(true);
    const channelId = await dispatch(getTeamChannels(teamId));
    // Without this, a late answer would change the team behind the user's back, and pop would be
    // called from a screen that is already gone.
    if (hasLeft.current) {
      return;
    }
    dispatch(extensionSelectTeamId(teamId));
    // Team and channel travel in one call, so the share screen can replace both at once. This
    // comes before pop, so the form already has the new place when it is seen again.
    onSelectTeam(teamId, channelId);
    void pop();
  });
  return (
    <ShareFrame>
      {isLoading ? (
        <Loading />
      ) : (
        <CustomList
          data={teamIds}
          renderItem={({ item }) => (
            <ShareTeamRow teamId={item} isCurrent={item === currentTeamId} onPress={() => select(item)} />
          )}
        />
      )}
    </ShareFrame>
  );
}

/** The teams of the user, for what another app shares. */
export const ShareTeams = (props: ScreenProps["ShareTeams"]) => (
  <ErrorBoundary onError={props.onCrash}>
    <TeamChoice {...props} />
  </ErrorBoundary>
);

/**
 * The icon has the colours of the sidebar for a team shown by initials, and a white ground for one
 * with a picture.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  row: { height: 60, flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 15 },
  pressed: { backgroundColor: changeOpacity(theme.centerChannelColor, 0.06) },
  icon: { width: 40, height: 40, borderRadius: 4, backgroundColor: theme.sidebarBg },
  initials: { fontSize: 16, color: theme.sidebarText },
  picture: { backgroundColor: "#ffffff" },
  name: { flex: 1, fontSize: 16, color: theme.centerChannelColor },
  check: { color: theme.linkColor },
}));
