import { type ReactNode, type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from "react";
import { Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { RestingState } from "@/components/drawer_layout/resting_state";
import { useBackKey } from "@/components/navigator/use_screen";
import { useSwipe } from "@/components/use_swipe";
import { clipStyle } from "@/platform/views/clip_style";
import { InertView } from "@/platform/views/inert_view";
import { runInteraction } from "@/platform/views/interactions";
import { keepFocus } from "@/platform/views/keep_focus";
import { MotionView } from "@/platform/views/motion_view";
import { takeStep } from "@/utils/steps";

const SLIDE_MS = 200;
const DOUBLE_TAP_MS = 300;
/** Where a closed drawer can be taken hold of. */
const EDGE_WIDTH = 32;
/** The most that phones keep of their edges for "back". */
const BACK_WIDTH = 30;

/** A swipe over an open drawer opens no other. */
const openDrawers = new Set<DrawerLayoutRef>();

export interface DrawerLayoutRef {
  openDrawer(): void;
  closeDrawer(): void;
  /** While false, neither a swipe nor a tap beside the drawer closes it. */
  canClose: boolean;
}

interface DrawerLayoutProps {
  ref?: Ref<DrawerLayoutRef>;
  /** What a screen reader calls the drawer. */
  label: string;
  drawerWidth: number;
  drawerPosition?: "left" | "right";
  /** Keeps the drawer beside the content, always open. */
  isTablet?: boolean;
  renderNavigationView: (drawerWidth: number) => ReactNode;
  /** Both are called once the drawer has come to rest. */
  onDrawerOpen?: () => void;
  onDrawerClose?: () => void;
  children: ReactNode;
}

/** The main content, with a drawer that slides in over it from the side. */
export function DrawerLayout({
  ref,
  label,
  drawerWidth,
  drawerPosition = "left",
  isTablet = false,
  renderNavigationView,
  onDrawerOpen,
  onDrawerClose,
  children,
}: DrawerLayoutProps) {
  const [isOpen, setIsOpen] = useState(false);
  /** How far a finger has moved the drawer, towards the middle of the screen. */
  const [drag, setDrag] = useState<number>();
  const [handle] = useState<DrawerLayoutRef>(() => ({
    openDrawer: () => setIsOpen(true),
    closeDrawer: () => setIsOpen(false),
    canClose: true,
  }));
  useImperativeHandle(ref, () => handle);
  /** Follows `isOpen` once the drawer has come to rest. */
  const [restsOpen, setRestsOpen] = useState(false);
  const [wasTablet, setWasTablet] = useState(isTablet);
  if (isTablet !== wasTablet) {
    // What somebody is in the midst of stays in sight.
    const staysOpen = !isTablet && !handle.canClose;
    setWasTablet(isTablet);
    setIsOpen(staysOpen);
    setRestsOpen(staysOpen);
  } else if (isTablet && isOpen) {
    // Beside the content there is nothing to open, and nothing that would put it out of reach.
    setIsOpen(false);
  }
  const report = useEffectEvent(() => (isOpen ? onDrawerOpen : onDrawerClose)?.());
  useEffect(() => {
    if (isOpen) {
      takeStep();
      openDrawers.add(handle);
      return () => void openDrawers.delete(handle);
    }
  }, [isOpen, handle]);
  useEffect(() => {
    if (restsOpen === isOpen) {
      return;
    }
    void runInteraction(SLIDE_MS);
    const timer = setTimeout(() => {
      setRestsOpen(isOpen);
      report();
    }, SLIDE_MS);
    return () => clearTimeout(timer);
  }, [isOpen, restsOpen]);

  /** Follows `isOpen` later still: the second tap of a double tap would meet what has just come under the finger. */
  const [takesTapsOpen, setTakesTapsOpen] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setTakesTapsOpen(isOpen), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [isOpen]);

  useBackKey(() => {
    setIsOpen(false);
    return true;
  }, isOpen);

  const { width: windowWidth } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  const inwards = drawerPosition === "left" ? 1 : -1;
  const swipe = useSwipe({
    width: drawerWidth,
    takesHold(distance, start, isMouse) {
      const fromEdge = inwards === 1 ? start - left : windowWidth - right - start;
      // A mouse that begins further in selects text.
      const edge = EDGE_WIDTH + (isMouse ? 0 : BACK_WIDTH);
      return isOpen
        ? handle.canClose && distance * inwards < 0
        : distance * inwards > 0 && fromEdge < edge && openDrawers.size === 0;
    },
    onMove: (distance) => setDrag(distance && distance * inwards),
    onRelease: (direction) => direction !== 0 && setIsOpen(direction === inwards),
  });

  const hiddenPart = Math.min(drawerWidth, Math.max(0, (isOpen ? 0 : drawerWidth) - (drag ?? 0)));
  const duration = drag === undefined ? SLIDE_MS : 0;
  const isClosed = !isOpen && drag === undefined;
  return (
    <View style={styles.frame} {...(!isTablet && swipe)}>
      {/* The same one beside the content and over it, or what is written in it would be lost as the window changes. */}
      <MotionView
        style={[{ width: drawerWidth }, !isTablet && [styles.drawer, { [drawerPosition]: 0 }]]}
        pose={{ translateX: isTablet ? 0 : -hiddenPart * inwards }}
        duration={isTablet ? 0 : duration}
      >
        <InertView
          isInert={!isTablet && isClosed && !restsOpen}
          holdsFocus={!isTablet && (isOpen || restsOpen)}
          role={isTablet ? undefined : "dialog"}
          aria-label={isTablet ? undefined : label}
          style={styles.content}
        >
          <RestingState isResting={!isTablet && isClosed}>{renderNavigationView(drawerWidth)}</RestingState>
        </InertView>
      </MotionView>
      {/* Putting a whole screen out of reach takes the browser a while, which would show in the movement. */}
      <InertView isInert={restsOpen} style={styles.content}>
        {children}
      </InertView>
      {!isTablet && (
        <>
          <MotionView
            style={styles.veil}
            pose={{ opacity: 1 - hiddenPart / drawerWidth }}
            duration={duration}
            pointerEvents={isClosed ? "none" : "auto"}
          >
            <Pressable
              {...keepFocus}
              style={styles.content}
              tabIndex={-1}
              aria-hidden
              onPress={() => handle.canClose && handle.closeDrawer()}
            />
          </MotionView>
          {/* Stays: a swipe that began on it would end with it. */}
          <View style={styles.shield} pointerEvents={isOpen === takesTapsOpen ? "none" : "auto"} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { ...clipStyle, flex: 1, flexDirection: "row" },
  content: { flex: 1 },
  veil: { position: "absolute", inset: 0, zIndex: 1, backgroundColor: "rgba(0, 0, 0, 0.5)" },
  drawer: { position: "absolute", top: 0, bottom: 0, zIndex: 2 },
  shield: { position: "absolute", inset: 0, zIndex: 3 },
});
