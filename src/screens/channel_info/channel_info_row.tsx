/*
 * Renders one line of the info screen in one of two shapes: a labelled switch if isOn is given,
 * otherwise a touchable row with an optional number and an arrow. Both shapes share the title and
 * the guarded handler, so callers only supply a text descriptor and what to do.
 */
import { Text, View } from "react-native";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { IconName } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import { ToggleSwitch } from "@/platform/views/toggle_switch";
import { useTapGuard } from "@/utils/tap_guard";

interface ChannelInfoRowProps {
  label: MessageDescriptor;
  /** From the font "fontawesome". */
  icon?: IconName<"fontawesome">;
  /** Of icon and label. */
  color?: string;
  /**
   * Compared with undefined, so a count of 0 is shown too.
   */
  detail?: number;
  /** Makes the row a switch, which alone responds to taps. */
  isOn?: boolean;
  /**
   * Handed to the switch; a row without isOn doesn't look at it.
   */
  disabled?: boolean;
  /**
   * Gets no new value from a switch. The caller works out the next state from the isOn it passed.
   */
  onPress: () => void;
}

/** Something to do with a channel, or to set for it. */
export function ChannelInfoRow({ label, icon, color, detail, isOn, disabled, onPress }: ChannelInfoRowProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const text = useFormatter().formatMessage(label);
  const press = useTapGuard(onPress);
  // The box for the icon is there even without an icon, so the labels of neighbouring rows start
  // at the same place.
  const title = (
    <>
      <View style={styles.icon}>
        {icon && <VectorIcon type="fontawesome" name={icon} size={15} style={[styles.faded, { color }]} />}
      </View>
      <Text style={[styles.label, color !== undefined && { color }]}>{text}</Text>
    </>
  );
  // Off is a position of the switch as well. A plain truth test would turn a row with isOn false
  // into a touchable one with an arrow.
  if (isOn !== undefined) {
    return (
      <View style={styles.row}>
        {title}
        <ToggleSwitch
          label={text}
          value={isOn}
          onChange={press}
          disabled={disabled}
          color={theme.buttonBg}
          offColor={changeOpacity(theme.centerChannelColor, 0.3)}
        />
      </View>
    );
  }
  return (
    <Touchable onPress={press} style={styles.row} pressedStyle={styles.pressed}>
      {title}
      {detail !== undefined && <Text style={styles.faded}>{detail}</Text>}
      <VectorIcon type="fontawesome" name="angle-right" size={20} style={styles.faded} />
    </Touchable>
  );
}

/**
 * minHeight and not height, so that a label that wraps can make its row taller.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  row: {
    minHeight: 50,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 15,
    borderTopWidth: 1,
    borderTopColor: changeOpacity(centerChannelColor, 0.1),
  },
  pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.06) },
  icon: { width: 18, alignItems: "center" },
  label: { flex: 1, fontSize: 15, color: centerChannelColor },
  faded: { fontSize: 15, color: fadeText(centerChannelColor) },
}));
