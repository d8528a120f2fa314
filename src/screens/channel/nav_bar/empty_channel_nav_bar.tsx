/*
 * Draws a bar with the colours of the theme and a menu icon that can't be pressed, with a height
 * that depends on the orientation.
 */
import { StyleSheet, View } from "react-native";
import { useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { ViewTypes } from "@/model/constants/view";
import { isLandscape } from "@/selectors/device";

/** Keeps the bar's place while there is no channel yet. */
export function EmptyChannelNavBar() {
  const { sidebarHeaderBg, sidebarHeaderTextColor } = useTheme();
  const height = useSelector(isLandscape) ? ViewTypes.ANDROID_TOP_LANDSCAPE : ViewTypes.ANDROID_TOP_PORTRAIT;
  return (
    <View style={[styles.bar, { height, backgroundColor: sidebarHeaderBg }]}>
      <View style={styles.menu}>
        <VectorIcon type="ion" name="md-menu" size={25} style={{ color: sidebarHeaderTextColor }} />
      </View>
    </View>
  );
}

/**
 * The width of 55 matches that of the button in ChannelDrawerButton, so the icon doesn't jump
 * sideways when the real bar takes over.
 */
const styles = StyleSheet.create({
  bar: { zIndex: 1, justifyContent: "center" },
  menu: { width: 55, alignItems: "center" },
});
