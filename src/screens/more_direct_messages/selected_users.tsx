/*
 * Shows the chosen people as chips, and below them how many more may be added. It keeps no state:
 * the caller owns the set of ids, a press on a chip only reports its id through onRemove, and the
 * chip goes once the caller passes a set without it. Names are looked up in the store's users.
 */
import { Text, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { FilledMessage } from "@/i18n/message";
import { displayUsername } from "@/model/people/user_utils";
import { getUsers } from "@/selectors/common";

/**
 * The name is filled in for each chip, so that the label tells whom a press removes.
 */
const REMOVE = { id: "mobile.more_dms.remove", defaultMessage: "Remove {name}" };

interface SelectedUsersProps {
  ids: ReadonlySet<string>;
  /** From this many on, the user learns how many more there may be. */
  warnCount: number;
  /**
   * Only the count of places left is worked out from this; keeping the choice within it is up to
   * the caller.
   */
  maxCount: number;
  onRemove: (id: string) => void;
}

/**
 * Takes the places left, not the number chosen: with a maxCount of 7 and 5 people chosen it gets 2
 * and says that 2 more may be added. One place has a text of its own for the singular, and zero or
 * less says that the choice is full.
 */
function getWarning(remaining: number): FilledMessage {
  if (remaining <= 0) {
    return { id: "mobile.more_dms.cannot_add_more", defaultMessage: "You cannot add more users" };
  }
  return remaining === 1
    ? { id: "mobile.more_dms.one_more", defaultMessage: "You can add 1 more user" }
    : {
        id: "mobile.more_dms.add_more",
        defaultMessage: "You can add {remaining, number} more users",
        values: { remaining },
      };
}

/** Who will be in the conversation. */
export function SelectedUsers({ ids, warnCount, maxCount, onRemove }: SelectedUsersProps) {
  const styles = getStyles(useTheme());
  const users = useSelector(getUsers);
  // With no one chosen, not even the block's margins take up room. The return stands after the
  // hooks, since they have to run in the same order at every render.
  if (ids.size === 0) {
    return null;
  }
  // The view with the status role is there before any warning is, because screen readers announce
  // a change inside a live region more reliably than a region that appears together with its text.
  return (
    <View style={styles.block}>
      <View style={styles.chips}>
        {[...ids].map((id) => {
          const name = displayUsername(users[id]);
          return (
            <Touchable
              key={id}
              label={{ ...REMOVE, values: { name } }}
              onPress={() => onRemove(id)}
              style={styles.chip}
            >
              <Text numberOfLines={1} style={styles.name}>
                {name}
              </Text>
              <VectorIcon type="fontawesome" name="close" size={14} style={styles.name} />
            </Touchable>
          );
        })}
      </View>
      <View role="status">
        {ids.size >= warnCount && (
          <LocalizedText {...getWarning(maxCount - ids.size)} style={styles.warning} />
        )}
      </View>
    </View>
  );
}

/**
 * The radius is half of the chip's minimum height, which makes its ends round. The chip's maxWidth
 * and the name's flexShrink work together: a long name is cut to one line instead of pushing the
 * cross out of the chip.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  block: { marginHorizontal: 12, marginBottom: 8 },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: 6 },
  chip: {
    minHeight: 44,
    maxWidth: "100%",
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 22,
    backgroundColor: changeOpacity(centerChannelColor, 0.1),
  },
  name: { flexShrink: 1, fontSize: 14, color: centerChannelColor },
  warning: { marginTop: 8, fontSize: 13, color: fadeText(centerChannelColor) },
}));
