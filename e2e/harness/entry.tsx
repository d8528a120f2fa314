/*
 * Puts either sample screens or the app itself into the browser for the tests, depending on the
 * address. The samples run in the app's own AppFrame with its Navigator: getComponent puts them in
 * the place of four screens and takes the others from the app's registry. The buttons of a Sample
 * open and close further screens, dialogs, sheets and toasts, and its handlers add a line to
 * window.heard for what reaches them. A test can thus press a button, or send an app event with
 * window.emit, and compare the list with the order it expects.
 */
import { registerRootComponent } from "expo";
import { type ComponentType, useState } from "react";
import { Pressable, ScrollView, StyleSheet, Text, TextInput, View } from "react-native";
import { createStore } from "redux";
import { Alert } from "@/components/alert_host/alert";
import { DrawerLayout, type DrawerLayoutRef } from "@/components/drawer_layout/drawer_layout";
import { Navigator, type ScreenOptions } from "@/components/navigator/navigator";
import type { ScreenName } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { showOptionsModal } from "@/components/options_modal/show_options_modal";
import { showOptionsSheet } from "@/components/options_sheet/options_sheet";
import { showToast } from "@/components/toast/toast";
import { useTheme } from "@/components/use_theme";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { AppFrame } from "@/shell/app_frame";
import { getScreenComponent } from "@/shell/screen_registry";
import { withAppEvents } from "@/shell/screen_root";
import { seedState } from "@/state/seed_state";
import type { ActionRecord, BatchRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { offerScreens } from "./app";

declare global {
  interface Window {
    /** What the screens heard, for the tests to read. */
    heard: string[];
    /**
     * Lets a test send an app event from within the page, through the same emitter that the app's
     * modules import.
     */
    emit: typeof AppEventEmitter.emit;
  }
}

// The list has to exist before the first screen appears, since the handlers push to it without a
// check.
window.heard = [];
window.emit = AppEventEmitter.emit;
/**
 * push returns the new length; void drops it, so that handlers made of hear alone return nothing.
 */
const hear = (text: string) => void window.heard.push(text);

/**
 * Counted for the whole page and not per screen, so that titles stay distinct whichever Sample
 * opens the next one.
 */
let opened = 0;
const closeIcon = { type: "material", name: "close" } as const;

interface SampleProps {
  name: string;
  /**
   * Called on each render when it is given, and its text then replaces the sentence "This is …".
   */
  greet?: () => string;
  isCareful?: boolean;
}

/** Samples stand in for the app's screens, with props of their own. */
const openSample = (screen: ScreenName, props: SampleProps, title = props.name) =>
  ({ screen, title, passProps: props }) as unknown as ScreenOptions;

/**
 * Replaces what is open by a single sample. Both the command of that name and the Relaunch button
 * after a crash use it.
 */
const startAfresh = () => void Navigator.resetTo(openSample("Channel", { name: "Afresh" }));

function Command({ text, onPress }: { text: string; onPress: () => void }) {
  const { buttonBg, buttonColor } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={[styles.command, { backgroundColor: buttonBg }]}
    >
      <Text style={{ color: buttonColor }}>{text}</Text>
    </Pressable>
  );
}

/** A screen that can do everything that a screen can. */
function Sample({ name, greet, isCareful }: SampleProps) {
  const screen = useScreen();
  const theme = useTheme();
  const [taps, setTaps] = useState(0);
  const [isBroken, setIsBroken] = useState(false);
  // The handlers close over the taps of the render that made them. After three taps "will
  // disappear with 3 taps" is heard only if the handlers of the latest render are in use; older
  // ones would tell a smaller number.
  useScreenEvents({
    willAppear: () => hear(`${name} will appear`),
    willDisappear: () => hear(`${name} will disappear with ${taps} taps`),
    didDisappear: () => hear(`${name} did disappear`),
    backPress: isCareful ? () => hear(`${name} keeps the back key`) : undefined,
    barButtons: { save: () => hear(`${name} saves ${taps} taps`), close: () => screen.dismissModal() },
  });
  // Thrown while rendering, because React's error boundaries catch no errors from event handlers.
  // It stands below the hooks, so their order is the same in each render that gets past them.
  if (isBroken) {
    throw new Error("The sample breaks");
  }
  // Counts up even when props are given. If two samples were opened before, the careful modal has
  // the title "Sample 3" but the name "Careful", and it is the name that is heard.
  const next = (props?: SampleProps) => {
    opened += 1;
    const title = `Sample ${opened}`;
    return openSample("About", props ?? { name: title }, title);
  };
  // The keys are the labels of the buttons and also their React keys, so they must differ. The
  // buttons stand in the order written here.
  const commands: Record<string, () => void> = {
    Push: () => screen.push(next()),
    Pop: () => void screen.pop(),
    "To the root": () => void screen.popToRoot(),
    "Open a modal": () =>
      Navigator.showModal({
        ...next(),
        navigatorButtons: { left: { id: "close", icon: closeIcon }, right: { id: "save", title: "Save" } },
      }),
    "Open a careful modal": () => Navigator.showModal(next({ name: "Careful", isCareful: true })),
    "Dismiss the modal": () => void screen.dismissModal().then(() => hear("dismissed")),
    "Start afresh": startAfresh,
    // The passProps have the shape that Banner reads, as getComponent gives Banner for
    // "Notification".
    Notify: () =>
      Navigator.showInAppNotification({
        screen: "Notification",
        passProps: { notification: { message: "Ada wrote", data: {} } },
        seconds: 2,
      }),
    Ask: () =>
      Alert.alert("Leave the channel?", "You can join it again at any time.", [
        { text: "No", style: "cancel" },
        { text: "Yes", onPress: () => hear("yes") },
      ]),
    "Show options": () =>
      showOptionsModal({
        items: [
          { text: "Take Photo", icon: "camera", action: () => hear("photo") },
          { text: { id: "mobile.set_status.away" } },
        ],
        onCancelPress: () => hear("options cancelled"),
      }),
    "Show the sheet": () =>
      showOptionsSheet({ options: ["Copy", "Cancel"], cancelIndex: 1 }, (index) => hear(`sheet ${index}`)),
    "Show a toast": () => showToast("Download complete"),
    // Only sets the state; the error comes with the render that follows.
    Break: () => setIsBroken(true),
  };
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <Text style={{ color: theme.centerChannelColor }}>{greet?.() ?? `This is ${name}.`}</Text>
      <TextInput aria-label={`Field of ${name}`} style={styles.field} placeholder="Write" />
      <Pressable accessibilityRole="button" onPress={() => setTaps(taps + 1)} style={styles.field}>
        <Text style={{ color: theme.centerChannelColor }}>{`${taps} taps`}</Text>
      </Pressable>
      {Object.entries(commands).map(([text, onPress]) => (
        <Command key={text} text={text} onPress={onPress} />
      ))}
    </ScrollView>
  );
}

function Home() {
  // The ref is kept in state and not in a ref object: setting it renders Home again, and both
  // buttons then hold the layout. Until then a press on them does nothing.
  const [drawer, setDrawer] = useState<DrawerLayoutRef | null>(null);
  const theme = useTheme();
  return (
    <DrawerLayout
      ref={setDrawer}
      label="Samples"
      drawerWidth={300}
      onDrawerOpen={() => hear("drawer open")}
      onDrawerClose={() => hear("drawer closed")}
      renderNavigationView={() => (
        <View style={{ flex: 1, padding: 16, backgroundColor: theme.sidebarBg }}>
          <Command text="Close the drawer" onPress={() => drawer?.closeDrawer()} />
        </View>
      )}
    >
      <View style={{ padding: 16 }}>
        <Command text="Open the drawer" onPress={() => drawer?.openDrawer()} />
      </View>
      <Sample name="Home" />
    </DrawerLayout>
  );
}

function Banner({ notification }: { notification: { message: string } }) {
  // Is heard before the banner is dismissed, so the tap comes ahead of whatever the dismissal
  // causes.
  const tap = () => {
    hear("banner tapped");
    Navigator.dismissInAppNotification();
  };
  return (
    <Pressable accessibilityRole="button" onPress={tap} style={styles.banner}>
      <Text style={{ color: "white" }}>{notification.message}</Text>
    </Pressable>
  );
}

/**
 * Channel alone is wrapped in withAppEvents here, while About shows the same Sample without it.
 * The samples take other props than the app's screens, hence the loose type and the casts.
 */
const samples: Partial<Record<ScreenName, unknown>> = {
  About: Sample,
  Channel: withAppEvents(Sample as ComponentType<object>),
  Notification: Banner,
  Root: Home,
};

/**
 * A name without a sample falls back to the screen that the app registers for it.
 */
const getComponent = (name: ScreenName) =>
  (samples[name] as ComponentType<object> | undefined) ?? getScreenComponent(name);

function showSamples(): void {
  const state = seedState({});
  // The reducer returns the same seeded state for each action, so nothing that is dispatched
  // changes what the samples show.
  const store = createStore<StoreState, ActionRecord | BatchRecord>(() => state);
  registerRootComponent(() => (
    <AppFrame
      store={store}
      getComponent={getComponent}
      onCrash={() =>
        Alert.alert("Unexpected error occurred", "", [{ text: "Relaunch", onPress: startAfresh }], {
          cancelable: false,
        })
      }
    />
  ));
  void Navigator.resetTo({ screen: "Root", title: "Home" });
}

// The whole search string must match: "?app" starts the app, while "?app&x=1" or an empty search
// shows the samples.
if (location.search === "?app") {
  // With the first use of it, its module starts the app.
  offerScreens();
} else {
  showSamples();
}

/**
 * Assigned after the branch above has run. That works because the components read it only when
 * they render; a read during showSamples itself would throw.
 */
const styles = StyleSheet.create({
  page: { padding: 16, gap: 12 },
  command: { minHeight: 44, paddingHorizontal: 16, borderRadius: 8, justifyContent: "center" },
  field: { minHeight: 44, padding: 12, borderWidth: 1, borderColor: "#bbb", borderRadius: 8 },
  banner: { minHeight: 68, padding: 16, justifyContent: "center", backgroundColor: "rgba(0, 0, 0, 0.9)" },
});
