/*
 * Draws a header with a close button, the place and perhaps a menu button, and a footer with the
 * caption on a gradient. Both bars stay mounted and only change their pose: hidden, they fade and
 * slide out over their own edge of the screen. The component has no state; isShown steers both
 * bars, and the buttons report back through callbacks.
 */
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Touchable } from "@/components/touchable";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { ShownText } from "@/i18n/message";
import { Fade } from "@/platform/views/fade";
import { MotionView } from "@/platform/views/motion_view";

const SLIDE_MS = 300;
/**
 * The header is as high as the upper inset plus its row of 48. With an inset of 24 that makes 72,
 * so 80 moves it out completely; above an inset of 32 a strip would remain, which the opacity of 0
 * hides.
 */
const DISTANCE = 80;

interface PreviewButtonProps {
  label: ShownText;
  icon: Icon;
  onPress: () => void;
}

const PreviewButton = ({ label, icon, onPress }: PreviewButtonProps) => (
  <Touchable label={label} onPress={onPress} style={styles.button} pressedStyle={{ opacity: 0.5 }}>
    <VectorIcon {...icon} size={24} style={styles.white} />
  </Touchable>
);

interface PreviewBarsProps {
  /** Which page of how many. */
  place: string;
  /**
   * Without a caption the footer still shows its gradient, at least 64 high.
   */
  caption?: string;
  isShown: boolean;
  onClose: () => void;
  /** Without it there is nothing to be had from a menu. */
  onMenuPress?: () => void;
}

/** What lies over the upper and the lower end of a page. */
export function PreviewBars({ place, caption, isShown, onClose, onMenuPress }: PreviewBarsProps) {
  const { top, bottom } = useSafeAreaInsets();
  // An empty pose is the resting place. The sign gives the direction: the header gets -80 and
  // leaves upwards, the footer gets 80 and leaves downwards.
  const pose = (translateY: number) => (isShown ? {} : { opacity: 0, translateY });
  // A hidden header must not take touches, as its buttons would still react while unseen. The
  // footer takes none even when shown, so taps on it reach the page below. Where there is no menu
  // button, an empty view of the same 48 keeps the place centred.
  return (
    <>
      <MotionView
        style={[styles.header, { paddingTop: top }]}
        pose={pose(-DISTANCE)}
        duration={SLIDE_MS}
        pointerEvents={isShown ? "auto" : "none"}
      >
        <View style={styles.row}>
          <PreviewButton
            label={{ id: "mobile.share_extension.error_close" }}
            icon={{ type: "material", name: "close" }}
            onPress={onClose}
          />
          <Text style={[styles.place, styles.white]}>{place}</Text>
          {onMenuPress ? (
            <PreviewButton
              label={{ id: "mobile.image_preview.more", defaultMessage: "More options" }}
              icon={{ type: "material", name: "more-vert" }}
              onPress={onMenuPress}
            />
          ) : (
            <View style={styles.button} />
          )}
        </View>
      </MotionView>
      <MotionView style={styles.footer} pose={pose(DISTANCE)} duration={SLIDE_MS} pointerEvents="none">
        <Fade colors={["transparent", "black"]} style={[styles.shade, { paddingBottom: bottom }]}>
          <Text numberOfLines={2} style={[styles.caption, styles.white]}>
            {caption}
          </Text>
        </Fade>
      </MotionView>
    </>
  );
}

const styles = StyleSheet.create({
  header: { position: "absolute", top: 0, left: 0, right: 0, backgroundColor: "rgba(0, 0, 0, 0.8)" },
  row: { flexDirection: "row", alignItems: "center", height: 48 },
  button: { width: 48, height: 48, alignItems: "center", justifyContent: "center" },
  place: { flex: 1, textAlign: "center", fontSize: 15 },
  footer: { position: "absolute", bottom: 0, left: 0, right: 0 },
  shade: { minHeight: 64, justifyContent: "center", paddingHorizontal: 24 },
  caption: { fontSize: 14, lineHeight: 18, textAlign: "center" },
  white: { color: "white" },
});
