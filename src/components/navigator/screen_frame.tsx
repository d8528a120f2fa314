/*
 * Draws one open screen, which it finds by id in the navigator's live list: room for the top
 * inset, the bar, then the content. The same id makes the handle that goes into the context,
 * through which views inside reach the calls of their own screen.
 */
import { type ComponentType, Suspense, useEffect, useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Loading } from "@/components/loading";
import { openScreens, tellScreen } from "@/components/navigator/navigator";
import { ScreenBar } from "@/components/navigator/screen_bar";
import type { ScreenName } from "@/components/navigator/screen_props";
import { createScreenHandle, ScreenContext } from "@/components/navigator/use_screen";
import { useLastDefined } from "@/components/use_last_defined";
import { useTheme } from "@/components/use_theme";
import { useLiveValue } from "@/utils/live_value";

interface ScreenFrameProps {
  id: string;
  /**
   * Must stay the same function between renders, or the content is built anew each time.
   */
  getComponent: (name: ScreenName) => ComponentType<object>;
}

/** One open screen: its bar, its background and its content. */
export function ScreenFrame({ id, getComponent }: ScreenFrameProps) {
  // A closed screen is no longer found in the list. Its last record is drawn on, so the frame
  // isn't empty while it moves away.
  const [screen] = useLastDefined(useLiveValue(openScreens).find((open) => open.id === id));
  const theme = useTheme();
  const insets = useSafeAreaInsets();
  // Made once for each mounted frame, so the context value stays the same object and doesn't
  // redraw its readers.
  const [handle] = useState(() => createScreenHandle(id));
  // Layout effects run before this one, so content mounted together with the frame is already
  // listening through useScreenEvents.
  useEffect(() => tellScreen(id, "willAppear"), [id]);
  const { name, props } = screen ?? {};
  // Other screens come and go without drawing this one anew.
  const content = useMemo(() => {
    const Content = name && getComponent(name);
    return (
      Content && (
        <Suspense fallback={<Loading />}>
          <Content {...props} />
        </Suspense>
      )
    );
  }, [name, props, getComponent]);
  // Stands below the hooks, which have to run in every render.
  if (!screen) {
    return null;
  }
  // An overlay gets neither the strip at the top nor the padding at the bottom, and reaches the
  // window's edges.
  const { style, overlay } = screen;
  return (
    <ScreenContext value={handle}>
      <View
        style={[styles.screen, { backgroundColor: style.screenBackgroundColor ?? theme.centerChannelBg }]}
      >
        {!overlay && (
          <View
            style={{ height: insets.top, backgroundColor: style.barBackgroundColor ?? theme.sidebarHeaderBg }}
          />
        )}
        {!style.barHidden && <ScreenBar screen={screen} />}
        <View style={[styles.content, !overlay && { paddingBottom: insets.bottom }]}>{content}</View>
      </View>
    </ScreenContext>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { flex: 1 },
});
