/*
 * Holds the teams page and the channels page in a strip that slides by one drawer width. A swipe
 * or a call through the ref changes the page, both by way of turnTo, which also tells the parent,
 * even if the page stays the same. The page out of sight is inert. Without a teams page the
 * channels are drawn alone, with neither swipe nor dots.
 */
import { type ReactNode, type Ref, useImperativeHandle, useState } from "react";
import { View } from "react-native";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useSwipe } from "@/components/use_swipe";
import { useTheme } from "@/components/use_theme";
import { clipStyle } from "@/platform/views/clip_style";
import { InertView } from "@/platform/views/inert_view";
import { MotionView } from "@/platform/views/motion_view";

const SLIDE_MS = 200;

export interface DrawerSwiperRef {
  showTeamsPage(): void;
  /** Back to the channels, at once. */
  resetPage(): void;
}

interface DrawerSwiperProps {
  ref?: Ref<DrawerSwiperRef>;
  drawerWidth: number;
  /** Whether the user may turn to the teams now. */
  showTeams: boolean;
  onPageSelected: (page: number) => void;
  /** Missing for a user with a single team. */
  teamsPage?: ReactNode;
  channelsPage: ReactNode;
}

const TEAMS_PAGE = 0;
export const CHANNELS_PAGE = 1;

/** The drawer's two pages side by side, the teams on the left. */
export function DrawerSwiper({
  ref,
  drawerWidth,
  showTeams,
  onPageSelected,
  teamsPage,
  channelsPage,
}: DrawerSwiperProps) {
  const styles = getStyles(useTheme());
  // The page and the way to reach it change together, so a reset can jump while a swipe or the
  // button slides.
  const [{ page, isAnimated }, setShown] = useState({ page: CHANNELS_PAGE, isAnimated: false });
  /** How far a finger has moved the pages. */
  const [drag, setDrag] = useState<number>();
  const turnTo = (next: number, isAnimated = true) => {
    setShown({ page: next, isAnimated });
    onPageSelected(next);
  };
  useImperativeHandle(ref, () => ({
    showTeamsPage: () => turnTo(TEAMS_PAGE),
    resetPage: () => turnTo(CHANNELS_PAGE, false),
  }));

  const swipe = useSwipe({
    width: drawerWidth,
    // Takes only a drag towards the other page: to the right from the channels, to the left from
    // the teams. Any other drag is not claimed here, nor is one made while showTeams is false.
    takesHold: (distance) => showTeams && (page === CHANNELS_PAGE ? distance > 0 : distance < 0),
    onMove: setDrag,
    // A direction of 0 settles back on the present page, a positive one leads to the teams and a
    // negative one to the channels.
    onRelease: (direction) => turnTo(direction === 0 ? page : direction > 0 ? TEAMS_PAGE : CHANNELS_PAGE),
  });

  // This tree differs from the one below, so React mounts the channels page anew, and its local
  // state is lost, when the teams page appears or goes away.
  if (!teamsPage) {
    return (
      <View style={styles.frame} role="navigation">
        {channelsPage}
      </View>
    );
  }
  // With a width of 300 the channels page rests at -300, and a drag of 120 brings the strip to
  // -180. The limits of -300 and 0 stop it from being pulled past either page.
  const offset = Math.min(0, Math.max(-drawerWidth, -page * drawerWidth + (drag ?? 0)));
  const width = { width: drawerWidth };
  // While a finger moves the strip it follows with a duration of 0. The slide is for the way that
  // is left after the release.
  const isMoving = drag !== undefined;
  return (
    <View style={styles.frame} role="navigation" {...swipe}>
      <MotionView
        style={styles.pages}
        pose={{ translateX: offset }}
        duration={isMoving || !isAnimated ? 0 : SLIDE_MS}
      >
        <InertView isInert={page !== TEAMS_PAGE} holdsFocus={page === TEAMS_PAGE} style={width}>
          {teamsPage}
        </InertView>
        <InertView isInert={page !== CHANNELS_PAGE} style={width}>
          {channelsPage}
        </InertView>
      </MotionView>
      {showTeams && (
        <View style={styles.dots} pointerEvents="none">
          {[TEAMS_PAGE, CHANNELS_PAGE].map((each) => (
            <View key={each} style={[styles.dot, each === page && styles.currentDot]} />
          ))}
        </View>
      )}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ sidebarBg, sidebarText }) => ({
  frame: { ...clipStyle, flex: 1, backgroundColor: sidebarBg },
  pages: { flex: 1, flexDirection: "row" },
  dots: { height: 22, flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 8 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: changeOpacity(sidebarText, 0.5) },
  currentDot: { backgroundColor: sidebarText },
}));
