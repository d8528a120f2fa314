/*
 * Draws a settings screen as a list of rows made from plain entries. A press runs the entry's own
 * `onPress`, then pushes the screen in `opens`, if there is one, with its title filled in. The
 * presses meet in one handler in the menu, and a row knows nothing of navigation.
 */
import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import type { ScreenOptions } from "@/components/navigator/navigator";
import { useScreen } from "@/components/navigator/use_screen";
import { changeOpacity, makeStyleSheetFromTheme, tintGround } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { FilledMessage, MessageDescriptor } from "@/i18n/message";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * `onPress` and `opens` can stand together, alone or not at all; a row with neither does nothing
 * when pressed.
 */
interface SettingsMenuEntry {
  /**
   * Its `id` is the row's React key in the menu, so two entries shown together can't have the same
   * one.
   */
  label: FilledMessage;
  icon: Icon;
  /** Ends something: shown in the colour of errors. */
  isDestructor?: boolean;
  rightComponent?: ReactNode;
  /** What the row leads to; its screen has the label for a title unless `title` names another. */
  opens?: ScreenOptions;
  title?: MessageDescriptor;
  onPress?: () => void;
}

interface SettingsMenuRowProps extends Omit<SettingsMenuEntry, "opens" | "title"> {
  iconSize?: number;
  hasSeparator: boolean;
}

/**
 * Calls `onPress` just as it is given. The guard against quick taps belongs to `SettingsMenu`, so
 * whoever uses a row by itself has to bring their own.
 */
export function SettingsMenuRow({
  label,
  icon,
  iconSize = 22,
  isDestructor = false,
  rightComponent,
  hasSeparator,
  onPress,
}: SettingsMenuRowProps) {
  const styles = getStyles(useTheme());
  // The separator hangs on the text and not on the row, so the line begins after the 56 of the
  // icon's column.
  return (
    <Touchable onPress={onPress} style={styles.row} pressedStyle={styles.pressed}>
      <View style={styles.icon}>
        <VectorIcon {...icon} size={iconSize} style={styles.glyph} />
      </View>
      <View style={[styles.text, hasSeparator && styles.separator]}>
        <LocalizedText {...label} style={[styles.label, isDestructor && styles.destructive]} />
        {rightComponent}
      </View>
    </Touchable>
  );
}

interface SettingsMenuProps {
  /** What isn't to be shown may stand there as `false`. */
  entries: readonly (SettingsMenuEntry | false)[];
  /** Lies over the menu, such as a dialog. */
  children?: ReactNode;
}

/** A screen of rows that lead to settings. However quickly they are tapped, one opens at a time. */
export function SettingsMenu({ entries, children }: SettingsMenuProps) {
  const styles = getStyles(useTheme());
  const { push } = useScreen();
  // One guard serves the whole menu: with one for each row, two rows tapped in quick succession
  // would both open. `label` has to be unpacked before `title`, whose default reads it.
  const press = useTapGuard(({ opens, label, title = label, onPress }: SettingsMenuEntry) => {
    onPress?.();
    if (opens) {
      push({ ...opens, title });
    }
  });
  // Hidden entries go before places are counted, or the last visible row could keep its separator.
  // Of `[a, false, b, false]` two are left: `a` at place 0 is below 1 and has a line, `b` at place
  // 1 has none.
  const shown = entries.filter((entry) => entry !== false);
  // In each row `onPress` comes after the spread entry and so replaces the entry's own, which
  // `press` calls instead. The other way round, `opens` would never be reached for entries that
  // have both.
  return (
    <View style={styles.screen}>
      <ScrollView bounces={false}>
        <View style={styles.block}>
          {shown.map((entry, place) => (
            <SettingsMenuRow
              key={entry.label.id}
              {...entry}
              hasSeparator={place < shown.length - 1}
              onPress={() => press(entry)}
            />
          ))}
        </View>
      </ScrollView>
      {children}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme((theme) => ({
  screen: { flex: 1, backgroundColor: tintGround(theme.centerChannelColor) },
  block: {
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: changeOpacity(theme.centerChannelColor, 0.1),
  },
  row: { minHeight: 68, flexDirection: "row", backgroundColor: theme.centerChannelBg },
  pressed: { backgroundColor: changeOpacity(theme.centerChannelColor, 0.1) },
  icon: { width: 56, alignItems: "center", justifyContent: "center" },
  glyph: { color: theme.buttonBg },
  text: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingVertical: 12,
    paddingRight: 15,
  },
  separator: { borderBottomWidth: 1, borderBottomColor: changeOpacity(theme.centerChannelColor, 0.1) },
  label: { flex: 1, fontSize: 17, color: theme.centerChannelColor },
  destructive: { color: theme.errorTextColor },
}));
