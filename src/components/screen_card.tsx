/*
 * Draws a card with a header and a close button, and moves it between poses. The owner drives it
 * through `place`: the close button and the back key merely call `onClose`, the owner answers with
 * another `place`, and `onGone` follows when that motion has come to rest. An owner that removes
 * the card before `onGone` cuts the motion short.
 */
import { type ReactNode, useLayoutEffect } from "react";
import { Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useCardMargins } from "@/platform/views/card_margins";
import { MotionView } from "@/platform/views/motion_view";
import type { Pose } from "@/platform/views/types/motion";

/**
 * `satisfies` checks the poses but keeps their names, from which `CardPlace` is made.
 */
const POSES = {
  open: {},
  /** Back to what lies beneath. */
  closed: { opacity: 0, scale: 0.9 },
  /** On to what the card has led to. */
  passed: { opacity: 0, scale: 3 },
} satisfies Record<string, Pose>;

export type CardPlace = keyof typeof POSES;

interface ScreenCardProps {
  title: string;
  /** Stands before the title. */
  icon?: Icon;
  place: CardPlace;
  /** The close button or the back key was pressed. */
  onClose: () => void;
  /** The card can't be seen any more. */
  onGone: () => void;
  children: ReactNode;
}

/** The content of a screen that lies over another one, whose edges stay in sight. */
export function ScreenCard({ title, icon, place, onClose, onGone, children }: ScreenCardProps) {
  const { setTitle } = useScreen();
  const styles = getStyles(useTheme());
  const insets = useSafeAreaInsets();
  // Without card margins the safe area's insets serve at the top and bottom, and nothing is added
  // at the sides: a top inset of 24 gives a margin of 54, and the sides get 10.
  const { top, bottom, left } = useCardMargins() ?? { ...insets, left: 0 };
  // A layout effect hands the title over before the new frame is painted.
  useLayoutEffect(() => setTitle(title), [title]);
  useScreenEvents({ backPress: onClose });
  return (
    <MotionView
      style={[styles.card, { marginTop: 30 + top, marginBottom: 10 + bottom, marginHorizontal: 10 + left }]}
      pose={POSES[place]}
      from={POSES.closed}
      onRest={() => {
        // The card comes to rest after opening too, and that mustn't count as gone.
        if (place !== "open") {
          onGone();
        }
      }}
    >
      <View style={styles.header}>
        <Touchable
          label={{ id: "mobile.share_extension.error_close" }}
          onPress={onClose}
          style={styles.close}
          pressedStyle={{ opacity: 0.5 }}
        >
          <VectorIcon type="material" name="close" size={20} style={styles.icon} />
        </Touchable>
        <View style={styles.middle}>
          {icon && <VectorIcon {...icon} size={16} style={styles.icon} />}
          <Text style={styles.title} numberOfLines={1} role="heading" aria-level={1}>
            {title}
          </Text>
        </View>
        <View style={styles.close} />
      </View>
      {children}
    </MotionView>
  );
}

/**
 * `close` is used twice: the empty view at the header's end is as wide as the button at its start,
 * which keeps the title centred. `flexShrink` lets a long title be cut to its one line.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  card: {
    flex: 1,
    borderRadius: 6,
    overflow: "hidden",
    backgroundColor: centerChannelBg,
  },
  header: {
    flexDirection: "row",
    alignItems: "center",
    height: 44,
    borderBottomWidth: 1,
    borderBottomColor: changeOpacity(centerChannelColor, 0.2),
  },
  close: { width: 44, height: 44, borderRadius: 22, alignItems: "center", justifyContent: "center" },
  middle: { flex: 1, flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 4 },
  icon: { color: centerChannelColor },
  title: { flexShrink: 1, fontSize: 17, fontWeight: "600", color: centerChannelColor },
}));
