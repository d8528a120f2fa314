import type { ComponentType } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { Loading } from "@/components/loading";
import type { ScreenName } from "@/components/navigator/screen_names";
import { useScreen } from "@/components/navigator/use_screen";
import { changeOpacity } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { withAppEvents } from "@/shell/screen_root";

/**
 * The screens by name. A module is read when its screen is first opened, so that the app starts with what it shows.
 * One line adds a screen: `About: () => require("@/screens/about/about").About,`
 */
const screens: Partial<Record<ScreenName, () => ComponentType<object>>> = {
  Channel: () => require("@/screens/channel/channel").Channel,
  ClientUpgrade: () => require("@/screens/client_upgrade/client_upgrade").ClientUpgrade,
  Code: () => require("@/screens/code/code").Code,
  ErrorTeamsList: () => require("@/screens/error_teams_list/error_teams_list").ErrorTeamsList,
  ForgotPassword: () => require("@/screens/forgot_password/forgot_password").ForgotPassword,
  Login: () => require("@/screens/login/login").Login,
  LoginOptions: () => require("@/screens/login_options/login_options").LoginOptions,
  LongPost: () => require("@/screens/long_post/long_post").LongPost,
  MFA: () => require("@/screens/mfa/mfa").Mfa,
  MoreChannels: () => require("@/screens/more_channels/more_channels").MoreChannels,
  Notification: () => require("@/screens/notification/notification").Notification,
  OptionsModal: () => require("@/screens/options_modal/options_modal").OptionsModal,
  Root: () => Loading,
  SelectServer: () => require("@/screens/select_server/select_server").SelectServer,
  SelectTeam: () => require("@/screens/select_team/select_team").SelectTeam,
  Table: () => require("@/screens/table/table").Table,
  TableImage: () => require("@/screens/table_image/table_image").TableImage,
  Thread: () => require("@/screens/thread/thread").Thread,
};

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

const read = new Map<ScreenName, ComponentType<object>>();

export function getScreenComponent(name: ScreenName): ComponentType<object> {
  let component = read.get(name);
  if (!component) {
    const screen = screens[name]?.() ?? Unavailable;
    component = name === "Channel" ? withAppEvents(screen) : screen;
    read.set(name, component);
  }
  return component;
}

const styles = StyleSheet.create({
  center: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12, padding: 24 },
  text: { fontSize: 16, textAlign: "center" },
  back: { minHeight: 44, justifyContent: "center", paddingHorizontal: 16 },
});
