/*
 * Draws the strip above a screen's content from the record of that open screen: a button or back
 * arrow, the title, and a button at the far end. A press on one of the screen's own buttons goes
 * to the navigator with the ids of the screen and the button, while the arrow calls goBack.
 * Colours come from the screen's style first and from the theme's sidebar header otherwise. The
 * only state kept here is the title that proved too long for one line.
 */
import { isValidElement, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import {
  type BarButton,
  canClose,
  goBack,
  type OpenScreen,
  pressBarButton,
} from "@/components/navigator/navigator";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";

/**
 * The title's line height and the measure for a second line both rest on this, so they change
 * together.
 */
const TITLE_LINE = 24;

interface BarButtonViewProps {
  /**
   * Without an id, as the back arrow has none; the caller binds it into onPress instead.
   */
  button: Omit<BarButton, "id">;
  color: string;
  onPress: () => void;
}

/**
 * A ready element is drawn as it stands, without the bar's colour. An icon's description is spread
 * into VectorIcon and takes that colour. With no icon the title itself is shown.
 */
function BarButtonView({ button, color, onPress }: BarButtonViewProps) {
  const { formatMessage } = useFormatter();
  const { icon, disabled } = button;
  // The title is also the label of a button that shows only an icon, so one without a title still
  // gets a text.
  const title = formatMessage(button.title ?? { id: "mobile.share_extension.error_close" });
  return (
    <Touchable
      label={title}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, disabled && styles.disabled]}
    >
      {isValidElement(icon) && icon}
      {icon && !isValidElement(icon) && <VectorIcon {...icon} size={24} style={{ color }} />}
      {!icon && (
        <Text numberOfLines={1} style={[styles.buttonTitle, { color }]}>
          {title}
        </Text>
      )}
    </Touchable>
  );
}

interface BarTitleProps {
  text: string;
  color: string;
  /** No button stands before it. */
  isFirst: boolean;
}

/** What doesn't fit into one line gets two, in smaller letters. */
function BarTitle({ text, color, isFirst }: BarTitleProps) {
  // Holds the text, not a flag: a new title differs from it, starts in large letters again and is
  // measured afresh.
  const [longText, setLongText] = useState<string>();
  return (
    <Text
      accessibilityRole={text === "" ? undefined : "header"}
      numberOfLines={2}
      onLayout={({ nativeEvent }) => {
        // One line is 24 high and two are 48, so the limit of 36 tells them apart. A title that
        // fits one line once it is small stays small, as nothing here clears the text.
        if (nativeEvent.layout.height > TITLE_LINE * 1.5) {
          setLongText(text);
        }
      }}
      style={[styles.title, isFirst && styles.first, text === longText && styles.longTitle, { color }]}
    >
      {text}
    </Text>
  );
}

/** A screen's navigation bar. */
export function ScreenBar({ screen }: { screen: OpenScreen }) {
  const { formatMessage } = useFormatter();
  const theme = useTheme();
  const { id, title, buttons, style } = screen;
  const textColor = style.barTextColor ?? theme.sidebarHeaderTextColor;
  // A screen that sets only barTextColor thereby colours its buttons, too.
  const buttonColor = style.barButtonColor ?? textColor;
  const { left, right } = buttons;
  return (
    <View style={[styles.bar, { backgroundColor: style.barBackgroundColor ?? theme.sidebarHeaderBg }]}>
      {left && (
        <BarButtonView button={left} color={buttonColor} onPress={() => pressBarButton(id, left.id)} />
      )}
      {!left && canClose(screen) && (
        <BarButtonView
          button={{
            title: { id: "mobile.navigator.back", defaultMessage: "Back" },
            icon: { type: "material", name: "arrow-back" },
          }}
          color={buttonColor}
          onPress={goBack}
        />
      )}
      <BarTitle text={formatMessage(title)} color={textColor} isFirst={!left && !canClose(screen)} />
      {right && (
        <BarButtonView button={right} color={buttonColor} onPress={() => pressBarButton(id, right.id)} />
      )}
    </View>
  );
}

/**
 * An icon of 24 with a padding of 12 on both sides makes a button 48 wide, and with the radius of
 * 24 it is a circle.
 */
const styles = StyleSheet.create({
  bar: { height: 56, flexDirection: "row", alignItems: "center", paddingHorizontal: 4 },
  title: {
    flex: 1,
    // A browser would else push the button out of the window for a long word.
    minWidth: 0,
    marginLeft: 4,
    marginRight: 12,
    fontSize: 19,
    fontWeight: "700",
    lineHeight: TITLE_LINE,
  },
  first: { marginLeft: 12 },
  longTitle: { marginRight: 4, fontSize: 16, lineHeight: 19 },
  button: {
    minWidth: 48,
    height: 48,
    paddingHorizontal: 12,
    borderRadius: 24,
    alignItems: "center",
    justifyContent: "center",
  },
  buttonTitle: { fontSize: 16, fontWeight: "600" },
  disabled: { opacity: 0.4 },
});
