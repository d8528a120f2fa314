/*
 * Draws groups of settings as rows between thin lines, under an optional header and above an
 * optional note. The section holds no state: it lays its children over a ground in the line's
 * colour, and the gaps between them become the lines, so whatever is passed as a direct child has
 * to paint a background of its own. Tappable items and toggles both get their texts and row style
 * from useRowTexts, which keeps their heights and margins alike. Changes go out through the
 * caller's callbacks and come back as props.
 */
import type { ReactNode } from "react";
import { Text, View } from "react-native";
import { CheckMark } from "@/components/drawings";
import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor, ShownText } from "@/i18n/message";
import { ToggleSwitch } from "@/platform/views/toggle_switch";

interface SettingsSectionProps {
  header?: MessageDescriptor;
  footer?: MessageDescriptor;
  children: ReactNode;
}

/** Settings that belong together, with a line between one and the next. */
export function SettingsSection({ header, footer, children }: SettingsSectionProps) {
  const styles = getStyles(useTheme());
  return (
    <View style={styles.section}>
      {header && (
        <LocalizedText {...header} accessibilityRole="header" aria-level={2} style={styles.header} />
      )}
      <View style={styles.rows}>
        <View style={styles.indent} />
        {children}
      </View>
      {footer && <SettingsNote text={footer} />}
    </View>
  );
}

/** Explains the settings above it. */
export function SettingsNote({ text }: { text: MessageDescriptor }) {
  return <LocalizedText {...text} style={getStyles(useTheme()).footer} />;
}

interface SettingsSectionItemProps {
  label: ShownText;
  /** A second line, which keeps its room when it is empty. */
  description?: ShownText;
  /** "select" shows a check mark, "arrow" that another screen follows. */
  actionType?: "default" | "select" | "arrow";
  /**
   * Counts only when actionType is "select"; with the other types it has no effect.
   */
  selected?: boolean;
  onPress?: () => void;
}

/**
 * Formats the texts of a row once for both kinds of rows. The title is also returned as a plain
 * string, because a toggle has to hand it to its switch.
 */
function useRowTexts(label: ShownText, description: ShownText | undefined) {
  const styles = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  const title = formatMessage(label);
  // An absent or empty description skips the formatting and stays as it is, so the check below
  // draws no second Text for it.
  const secondLine = description && formatMessage(description);
  const texts = (
    <View style={styles.texts}>
      <Text style={styles.label}>{title}</Text>
      {secondLine ? <Text style={styles.description}>{secondLine}</Text> : null}
    </View>
  );
  // The height depends on whether a description was passed, not on whether it has any text. With
  // "" the row is still at least 69 high, so it doesn't jump when a text arrives later; with
  // undefined it starts at 45.
  return { title, texts, rowStyle: [styles.row, description !== undefined && styles.tall] };
}

/** One setting, which a tap changes or opens. */
export function SettingsSectionItem({
  label,
  description,
  actionType = "default",
  selected = false,
  onPress,
}: SettingsSectionItemProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { texts, rowStyle } = useRowTexts(label, description);
  return (
    <Touchable
      accessibilityRole={actionType === "select" ? "radio" : "button"}
      aria-checked={actionType === "select" ? selected : undefined}
      onPress={onPress}
      style={rowStyle}
      pressedStyle={{ opacity: 0.7 }}
    >
      {texts}
      {actionType === "select" && selected && <CheckMark width={12} height={12} color={theme.linkColor} />}
      {actionType === "arrow" && (
        <VectorIcon type="fontawesome" name="angle-right" size={24} style={styles.arrow} />
      )}
    </Touchable>
  );
}

interface SettingsToggleProps extends Pick<SettingsSectionItemProps, "label" | "description"> {
  /**
   * The switch shows just this value and nothing here remembers a tap, so the caller has to pass
   * the new value after onChange.
   */
  isOn: boolean;
  onChange: (isOn: boolean) => void;
}

/** A setting that is on or off. Only its switch responds to taps. */
export function SettingsToggle({ label, description, isOn, onChange }: SettingsToggleProps) {
  const theme = useTheme();
  // The row itself can't be pressed, so the switch gets the title as its label to say what it
  // turns on or off.
  const { title, texts, rowStyle } = useRowTexts(label, description);
  return (
    <View style={rowStyle}>
      {texts}
      <ToggleSwitch
        label={title}
        value={isOn}
        onChange={onChange}
        color={theme.buttonBg}
        offColor={changeOpacity(theme.centerChannelColor, 0.3)}
      />
    </View>
  );
}

/**
 * The number 15 ties several styles together: the padding of a row, the margins of header and
 * footer, and the width of the indent. Because they match, the lines between rows begin right
 * where the labels do. The indent stops 1 short of the top and bottom, which leaves the outer two
 * lines at full width.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => {
  const line = changeOpacity(centerChannelColor, 0.1);
  return {
    section: { marginBottom: 30 },
    header: {
      marginHorizontal: 15,
      marginBottom: 10,
      fontSize: 13,
      color: fadeText(centerChannelColor),
    },
    // The lines above, between and below the rows are what shows of it there.
    rows: { paddingVertical: 1, gap: 1, backgroundColor: line },
    /** Below the rows, where the lines between them don't reach. */
    indent: {
      position: "absolute",
      zIndex: -1,
      top: 1,
      bottom: 1,
      left: 0,
      width: 15,
      backgroundColor: centerChannelBg,
    },
    footer: {
      marginTop: 10,
      marginHorizontal: 15,
      fontSize: 12,
      lineHeight: 17,
      color: fadeText(centerChannelColor),
    },
    row: {
      minHeight: 45,
      flexDirection: "row",
      alignItems: "center",
      gap: 15,
      paddingHorizontal: 15,
      backgroundColor: centerChannelBg,
    },
    tall: { minHeight: 69 },
    texts: { flex: 1, minWidth: 0, paddingVertical: 8 },
    label: { fontSize: 15, color: centerChannelColor },
    description: { marginTop: 3, fontSize: 14, color: fadeText(centerChannelColor) },
    arrow: { color: changeOpacity(centerChannelColor, 0.25) },
  };
});
