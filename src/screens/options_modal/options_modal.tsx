/*
 * Shows a list of options, with a cancel row, on a panel that glides in from below. A press does
 * not act at once: it records the choice, which sends the panel back down, and when the panel has
 * come to rest the screen is popped and the action run. Cancelling by the row, the space around
 * the list or the back button takes the same path.
 */
import { useState } from "react";
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import type { OptionsModalItem, OptionsModalProps } from "@/components/options_modal/show_options_modal";
import { Touchable } from "@/components/touchable";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { MenuView } from "@/platform/views/menu_view";
import { MotionView } from "@/platform/views/motion_view";

export function OptionsModal({ items, onCancelPress }: OptionsModalProps) {
  const { pop } = useScreen();
  const { formatMessage } = useFormatter();
  const { height } = useWindowDimensions();
  // Holds an object rather than the bare action, as the action may be missing. Even a cancel
  // without a handler then counts as a choice and closes the panel.
  const [chosen, setChosen] = useState<Pick<OptionsModalItem, "action">>();
  // Whoever is quick can press again while the panel glides away.
  const choose = (item: Pick<OptionsModalItem, "action">) => setChosen((first) => first ?? item);
  const cancel = () => choose({ action: onCancelPress });
  useScreenEvents({ backPress: cancel });
  // A shift by the whole window height puts the panel just out of sight, both before it enters and
  // after a choice.
  const below = { translateY: height };
  return (
    <View style={styles.backdrop}>
      <MotionView
        style={styles.panel}
        pose={chosen ? below : {}}
        from={below}
        onRest={async () => {
          // The panel also rests after gliding in, when nothing is chosen yet and it has to stay.
          if (chosen) {
            // The pop is awaited so that an action which opens another screen or an alert does not
            // run while this one is still being removed.
            await pop();
            chosen.action?.();
          }
        }}
      >
        <Pressable style={StyleSheet.absoluteFill} onPress={cancel} tabIndex={-1} aria-hidden />
        <MenuView style={styles.list}>
          {items.map((item, place) => (
            <Touchable
              key={place}
              accessibilityRole="menuitem"
              onPress={() => choose(item)}
              style={[styles.row, styles.rule]}
              pressedStyle={styles.pressed}
            >
              <Text style={[styles.text, item.textStyle]}>{formatMessage(item.text)}</Text>
              {item.icon && (
                <VectorIcon
                  type="fontawesome"
                  name={item.icon}
                  size={18}
                  style={item.iconStyle ?? styles.icon}
                />
              )}
            </Touchable>
          ))}
          <Touchable
            accessibilityRole="menuitem"
            onPress={cancel}
            style={styles.row}
            pressedStyle={styles.pressed}
          >
            <LocalizedText id="channel_modal.cancel" style={styles.text} />
          </Touchable>
        </MenuView>
      </MotionView>
    </View>
  );
}

/**
 * The list grows to 400 at most and is centred in the panel. Its hidden overflow clips the colour
 * of a pressed row to the rounded corners.
 */
const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: "rgba(0, 0, 0, 0.5)" },
  panel: { flex: 1, justifyContent: "center", paddingHorizontal: 30 },
  list: {
    alignSelf: "center",
    width: "100%",
    maxWidth: 400,
    borderRadius: 2,
    backgroundColor: "white",
    overflow: "hidden",
  },
  row: { flexDirection: "row", alignItems: "center", padding: 15 },
  rule: { borderBottomWidth: 1, borderBottomColor: "rgba(0, 0, 0, 0.1)" },
  pressed: { backgroundColor: "rgba(0, 0, 0, 0.06)" },
  text: { flex: 1, fontSize: 16, color: "black" },
  icon: { color: "#7f8180" },
});
