/*
 * Sets up the app's window: the store, the safe area and the translations around everything, then
 * the screens and what is shown beside them. The screens, the banner and the terms stand inside a
 * guard that empties itself when they crash, while toasts, sheets, the lock and alerts stand
 * outside it and go on working. Later siblings are drawn over earlier ones, so the order of the
 * elements matters: the lock covers the screens and the options sheet, and alerts come after the
 * lock.
 */
import { Component, type ComponentType, type ReactNode, useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { initialWindowMetrics, SafeAreaProvider, useSafeAreaInsets } from "react-native-safe-area-context";
import { Provider } from "react-redux";
import type { Store } from "redux";
import { AlertHost } from "@/components/alert_host/alert_host";
import { InAppBanner } from "@/components/navigator/in_app_banner";
import { openScreens } from "@/components/navigator/navigator";
import { NavigatorRoot } from "@/components/navigator/navigator_root";
import type { ScreenName } from "@/components/navigator/screen_props";
import { OptionsSheetHost } from "@/components/options_sheet/options_sheet_host";
import { SpokenNews } from "@/components/spoken_news";
import { ToastHost } from "@/components/toast/toast_host";
import { FormatterProvider } from "@/i18n/formatter_context";
import { clipStyle } from "@/platform/views/clip_style";
import { guardDoubleTaps, touchProps } from "@/platform/views/double_tap";
import { keepFocusInSight } from "@/platform/views/focus_trail";
import { leadThroughRows } from "@/platform/views/row_keys";
import { pressBySpaceKey } from "@/platform/views/space_key";
import { followTyping } from "@/platform/views/typing";
import { shownLocale } from "@/shell/app_language";
import { isAppLocked } from "@/shell/device_gate";
import { LockScreen } from "@/shell/lock_screen";
import { TermsGuard } from "@/shell/terms_guard";
import { ThemedStatusBar } from "@/shell/themed_status_bar";
import type { ActionRecord, BatchRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { useLiveValue } from "@/utils/live_value";

/**
 * Stands in where the platform gives no metrics at the start. The safe area provider draws its
 * children only once it has insets, so without these the first picture would wait for a
 * measurement.
 */
const noInsets = {
  frame: { x: 0, y: 0, width: 0, height: 0 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

interface CrashGuardProps {
  /** The lowest open screen: when it is another one, the app has been started afresh. */
  rootId: string | undefined;
  onCrash: (error: unknown) => void;
  children: ReactNode;
}

/** Takes a crash of the screens, so that what stands beside them can still tell the user. */
class CrashGuard extends Component<CrashGuardProps, { crashedRootId?: string }> {
  /**
   * No crash yet. The id of the crashed root is kept, rather than a plain flag, so the guard opens
   * by itself when the app starts with another root.
   */
  override state: { crashedRootId?: string } = {};

  override componentDidCatch(error: unknown): void {
    // Takes the root as it is at the time of the crash; `render` then shows nothing for as long as
    // that root stays.
    this.setState({ crashedRootId: this.props.rootId });
    this.props.onCrash(error);
  }

  override render(): ReactNode {
    const { rootId, children } = this.props;
    // After a crash under root "a" this gives null until the root is "b". The first check is
    // needed because both ids are undefined before any screen is open, and equality alone would
    // hide the children then.
    return rootId !== undefined && rootId === this.state.crashedRootId ? null : children;
  }
}

/** What the screens have of the window: a phone that lies on its side has its buttons or its camera beside them. */
function ScreenArea({ children }: { children: ReactNode }) {
  // Takes the sides only; the insets at the top and the bottom are left to what is drawn inside.
  const { left, right } = useSafeAreaInsets();
  return <View style={[styles.screens, { marginLeft: left, marginRight: right }]}>{children}</View>;
}

interface AppFrameProps {
  store: Store<StoreState, ActionRecord | BatchRecord>;
  getComponent: (name: ScreenName) => ComponentType<object>;
  onCrash: (error: unknown) => void;
}

/** The app's window: the open screens and, beside them, what can show at any time. */
export function AppFrame({ store, getComponent, onCrash }: AppFrameProps) {
  // The first of the open screens is the lowest, the one that the guard compares.
  const [root] = useLiveValue(openScreens);
  const locale = useLiveValue(shownLocale);
  const isLocked = useLiveValue(isAppLocked);
  // Each of these functions is itself the effect: it runs once after the window has been mounted,
  // and a function that it returns would be called when the window goes.
  useEffect(guardDoubleTaps, []);
  useEffect(pressBySpaceKey, []);
  useEffect(leadThroughRows, []);
  useEffect(keepFocusInSight, []);
  useEffect(followTyping, []);
  return (
    <Provider store={store}>
      <SafeAreaProvider {...touchProps} initialMetrics={initialWindowMetrics ?? noInsets}>
        <FormatterProvider locale={locale}>
          <ThemedStatusBar />
          <ScreenArea>
            <CrashGuard rootId={root?.id} onCrash={onCrash}>
              <NavigatorRoot getComponent={getComponent} />
              <InAppBanner getComponent={getComponent} />
              <TermsGuard />
            </CrashGuard>
            <ToastHost />
            <SpokenNews />
          </ScreenArea>
          <OptionsSheetHost />
          {isLocked && <LockScreen />}
          <AlertHost isLocked={isLocked} />
        </FormatterProvider>
      </SafeAreaProvider>
    </Provider>
  );
}

const styles = StyleSheet.create({ screens: { ...clipStyle, flex: 1 } });
