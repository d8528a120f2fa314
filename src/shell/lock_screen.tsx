import { Pressable, StyleSheet, Text } from "react-native";
import { AppLogo } from "@/components/app_logo";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { quitApp } from "@/platform/device/device_security";
import { WindowLayer } from "@/platform/views/window_layer";
import { getGateText, handleAuthentication } from "@/shell/device_gate";

/**
 * Covers everything that the app shows until the owner of the device has come in. A browser can't be left for good,
 * so a press lets whoever was refused try again.
 */
export function LockScreen() {
  const dispatch = useDispatch();
  const text = useSelector((state) => getGateText(state, "secured_by"));
  const { sidebarHeaderBg, sidebarHeaderTextColor: color } = useTheme();
  return (
    <WindowLayer label={text} onBack={quitApp}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={text}
        onPress={() => dispatch(handleAuthentication(false))}
        style={[styles.page, { backgroundColor: sidebarHeaderBg }]}
      >
        <AppLogo width={72} height={72} color={color} />
        <Text style={[styles.text, { color }]}>{text}</Text>
      </Pressable>
    </WindowLayer>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", justifyContent: "center", gap: 24 },
  text: { fontSize: 16 },
});
