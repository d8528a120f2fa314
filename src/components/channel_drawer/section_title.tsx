/*
 * Draws the title of a section with its dividing lines and, if the row names a target, a button to
 * add something. A line stands above each title but the first, and another below it when channels
 * follow. The height function counts the same lines, so the list can place rows without measuring
 * them; a change to one has to be made in the other as well.
 */
import { Text, View } from "react-native";
import type { TitleRow } from "@/components/channel_drawer/drawer_rows";
import { type AddTarget, getAddTitle } from "@/components/channel_drawer/new_channel_screens";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { useTapGuard } from "@/utils/tap_guard";

interface SectionTitleProps {
  row: TitleRow;
  onAdd?: (target: AddTarget) => void;
}

/**
 * The title without its lines. A first section with channels takes 41, a later one with channels
 * 42, a later empty one 41, and an empty first one just 40.
 */
export const TITLE_HEIGHT = 40;

/** With the lines that part the sections, and a title from its channels. */
export const getTitleHeight = ({ isFirst, isEmpty }: TitleRow) =>
  TITLE_HEIGHT + Number(!isFirst) + Number(!isEmpty);

export function SectionTitle({ row: { title, isFirst, isEmpty, add }, onAdd }: SectionTitleProps) {
  const styles = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  // The row alone decides whether there is a button. Without onAdd a press does nothing.
  const open = useTapGuard((target: AddTarget) => onAdd?.(target));
  return (
    <View>
      {!isFirst && <View style={styles.divider} />}
      <View style={styles.row}>
        <Text role="heading" aria-level={2} numberOfLines={1} style={styles.title}>
          {formatMessage(title).toUpperCase()}
        </Text>
        {add && (
          <Touchable
            label={getAddTitle(add)}
            onPress={() => open(add)}
            hitSlop={{ top: 4, bottom: 4 }}
            style={styles.add}
            pressedStyle={styles.pressed}
          >
            <VectorIcon type="material" name="add" size={22} style={styles.plus} />
          </Touchable>
        )}
      </View>
      {!isEmpty && <View style={[styles.divider, styles.indented]} />}
    </View>
  );
}

/**
 * The row's height and the 1 for each divider are the numbers that getTitleHeight adds up. The
 * button is as high as the row, and its hitSlop of 4 above and below makes 48 to touch.
 */
const getStyles = makeStyleSheetFromTheme(({ sidebarText, sidebarTextHoverBg }) => ({
  divider: { height: 1, backgroundColor: changeOpacity(sidebarText, 0.05) },
  indented: { marginLeft: 16 },
  row: { height: TITLE_HEIGHT, flexDirection: "row", alignItems: "center" },
  title: {
    flex: 1,
    marginLeft: 16,
    fontSize: 12,
    fontWeight: "600",
    letterSpacing: 0.8,
    color: sidebarText,
  },
  add: { width: 50, height: TITLE_HEIGHT, alignItems: "center", justifyContent: "center" },
  plus: { color: sidebarText },
  pressed: { backgroundColor: changeOpacity(sidebarTextHoverBg, 0.5) },
}));
