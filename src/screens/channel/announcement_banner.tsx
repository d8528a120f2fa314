/*
 * Shows a one-line announcement that slides in over the posts, and tells other code whether one is
 * due. Configuration and view state meet in a single selector, which both the component and the
 * exported check read, so the strip and the room left for it follow the same rule. A tap opens a
 * separate screen for the announcement. Closing plays the slide backwards first, and only then is
 * the strip taken out of the tree.
 */
import { StyleSheet, Text, View } from "react-native";
import { shallowEqual } from "react-redux";
import { MarkdownPlainText } from "@/components/markdown/markdown_plain_text";
import { useScreen } from "@/components/navigator/use_screen";
import { useSelector } from "@/components/store_hooks";
import { Touchable } from "@/components/touchable";
import { useLastDefined } from "@/components/use_last_defined";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { MotionView } from "@/platform/views/motion_view";
import { getConfig } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * Also the distance of the slide: the strip starts at -38, hidden by the clipping frame, and comes
 * to rest at 0.
 */
export const BANNER_HEIGHT = 38;
const SLIDE_MS = 350;

function selectBanner(state: StoreState) {
  const { EnableBanner, BannerText = "", BannerColor, BannerTextColor } = getConfig(state);
  const isEnabled = EnableBanner === "true";
  // This object is new on every call, so a component has to compare it with shallowEqual or it
  // would render after each store change. A text equal to state.views.announcement counts as
  // closed, and a different text opens the banner again.
  return {
    isEnabled,
    isOpen: isEnabled && BannerText !== "" && BannerText !== state.views.announcement,
    text: BannerText,
    backgroundColor: BannerColor,
    color: BannerTextColor || "#000",
  };
}

export const isAnnouncing = (state: StoreState): boolean => selectBanner(state).isOpen;

/** What the server's administrator has to say to everybody, in a line over the upper edge of the posts. */
export function AnnouncementBanner() {
  const { push } = useScreen();
  const { isEnabled, isOpen, text, backgroundColor, color } = useSelector(selectBanner, shallowEqual);
  // False is turned into undefined so that the last true outlives the closing. The strip stays
  // mounted while it slides out, until onRest calls forget.
  const [isShown, forget] = useLastDefined(isOpen || undefined);
  const openWhole = useTapGuard(() =>
    push({
      screen: "ExpandedAnnouncementBanner",
      title: { id: "mobile.announcement_banner.title", defaultMessage: "Announcement" },
    }),
  );
  // Switching the banner off in the configuration removes it at once, without the slide.
  if (!isEnabled || !isShown) {
    return null;
  }
  return (
    <View style={styles.frame} pointerEvents="box-none">
      <MotionView
        from={{ translateY: -BANNER_HEIGHT }}
        pose={{ translateY: isOpen ? 0 : -BANNER_HEIGHT }}
        duration={SLIDE_MS}
        onRest={forget}
      >
        <Touchable
          onPress={openWhole}
          style={[styles.bar, { backgroundColor }]}
          pressedStyle={{ opacity: 0.8 }}
        >
          <Text numberOfLines={1} style={[styles.text, { color }]}>
            <MarkdownPlainText value={text} />
          </Text>
          <VectorIcon type="material" name="info" size={16} style={{ color }} />
        </Touchable>
      </MotionView>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { position: "absolute", top: 0, left: 0, right: 0, height: BANNER_HEIGHT, overflow: "hidden" },
  bar: { height: BANNER_HEIGHT, flexDirection: "row", alignItems: "center", gap: 5, paddingHorizontal: 10 },
  text: { flex: 1, fontSize: 14 },
});
