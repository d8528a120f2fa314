import { type ComponentType, lazy } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { Loading } from "@/components/loading";
import type { ScreenName, Screens } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { changeOpacity } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { Channel } from "@/screens/channel/channel";
import { Login } from "@/screens/login/login";
import { LoginOptions } from "@/screens/login_options/login_options";
import { SelectServer } from "@/screens/select_server/select_server";
import { withAppEvents } from "@/shell/screen_root";
import { fetchScript } from "@/utils/fetch_script";

/** The screens that the app can start with; all others are in `later_screens.ts`. */
const firstScreens: Screens = {
  Channel: () => withAppEvents(Channel),
  Login: () => Login,
  LoginOptions: () => LoginOptions,
  Root: () => Loading,
  SelectServer: () => SelectServer,
};

async function fetchLaterScreens(): Promise<Screens> {
  return (await fetchScript(() => import("@/shell/later_screens"))).laterScreens;
}

let laterScreens: Screens = {};
let fetching: Promise<Screens> | undefined;

/** Has the script of the later screens fetched, unless it is there already. */
export async function loadLaterScreens(): Promise<void> {
  fetching ??= fetchLaterScreens();
  laterScreens = await fetching;
}

const components = new Map<ScreenName, ComponentType<object>>();

function findScreen(name: ScreenName): ComponentType<object> | undefined {
  // What a screen is told was checked where it was opened.
  const find = (firstScreens[name] ?? laterScreens[name]) as (() => ComponentType<object>) | undefined;
  return find?.();
}

export function getScreenComponent(name: ScreenName): ComponentType<object> {
  let component = components.get(name);
  if (!component) {
    component =
      findScreen(name) ??
      lazy(async () => {
        await loadLaterScreens();
        return { default: findScreen(name) ?? Unavailable };
      });
    components.set(name, component);
  }
  return component;
}

/** Has its own way back, since some screens hide the bar. */
function Unavailable() {
  const { centerChannelBg, centerChannelColor, linkColor } = useTheme();
  const screen = useScreen();
  return (
    <View style={[styles.center, { backgroundColor: centerChannelBg }]}>
      <VectorIcon
        type="material"
        name="hourglass-empty"
        size={56}
        style={{ color: changeOpacity(centerChannelColor, 0.3) }}
      />
      <Text style={[styles.text, { color: centerChannelColor }]}>This screen isn't available yet.</Text>
      <Pressable accessibilityRole="button" onPress={screen.pop} style={styles.back}>
        <Text style={[styles.text, { color: linkColor }]}>Return</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  center: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12, padding: 24 },
  text: { fontSize: 16, textAlign: "center" },
  back: { minHeight: 44, justifyContent: "center", paddingHorizontal: 16 },
});
