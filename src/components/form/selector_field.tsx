/*
 * Shows the current choice on one line and opens a list when tapped. The tap puts the source, the
 * options and a callback into the store and then pushes the list screen. What is picked there
 * comes back through `choose`, which brings a user, a channel or an option into one shape for
 * `onSelected`. The field does not remember the choice: it shows a new one only when the caller
 * passes it back as `selected`.
 */
import { Text, View } from "react-native";
import { setAutocompleteSelector } from "@/actions/integrations/integrations";
import { useScreen } from "@/components/navigator/use_screen";
import { useDispatch } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { displayUsername } from "@/model/people/user_utils";
import type { ChoiceOption } from "@/model/types/integrations";
import type { SelectorChoice } from "@/state/types/views";
import { useTapGuard } from "@/utils/tap_guard";
import { toName } from "@/utils/visible_text";

interface SelectorFieldProps {
  /** Of the form; a screen reader says it before what is chosen. */
  label?: string;
  /** The element that says what is wrong with the choice. */
  errorId?: string;
  /** Stands in the field while nothing is chosen, and above the list. */
  placeholder?: string;
  /** "users" or "channels"; otherwise there are the options to choose from. */
  dataSource?: string;
  options?: readonly ChoiceOption[] | null;
  selected?: ChoiceOption;
  /**
   * For a user or a channel, `value` is the id and `text` the name to show.
   */
  onSelected: (option: ChoiceOption) => void;
  /**
   * When false, the side borders go as well as the round corners.
   */
  roundedBorders?: boolean;
}

/** A field that opens a list to choose from. */
export function SelectorField({
  label,
  errorId,
  placeholder,
  dataSource,
  options,
  selected,
  onSelected,
  roundedBorders = true,
}: SelectorFieldProps) {
  const { push } = useScreen();
  const { formatMessage } = useFormatter();
  const dispatch = useDispatch();
  const styles = getStyles(useTheme());
  // Serves as the text of the empty field and as the title of the list screen. An empty
  // placeholder also falls back to the translated default.
  const title = toName(
    placeholder || formatMessage({ id: "mobile.action_menu.select", defaultMessage: "Select an option" }),
  );
  // Undefined while nothing is selected, which is what lets `title` stand in below.
  const text = selected && toName(selected.text);

  // Tells the choices apart by their keys. A channel with the id "c1" and the display name "Town"
  // becomes the text "Town" with the value "c1"; a choice with neither key is an option already
  // and passes unchanged.
  const choose = (choice: SelectorChoice) => {
    if ("username" in choice) {
      const name = displayUsername(choice);
      onSelected({ text: name, value: choice.id });
    } else if ("display_name" in choice) {
      onSelected({ text: choice.display_name, value: choice.id });
    } else {
      onSelected(choice);
    }
  };
  const goToSelectorScreen = useTapGuard(() => {
    // Comes before the push, because the screen is given only a title and everything else goes by
    // way of the store.
    dispatch(setAutocompleteSelector(dataSource, choose, options));
    push({ screen: "SelectorScreen", title });
  });
  // Typed as a plain object, so the spread is not checked against the props of `Touchable`.
  const semantics: object = { "aria-describedby": errorId };
  // Label "Colour" and choice "Red" are read as "Colour: Red". A missing label is filtered out, so
  // no stray colon is left in front.
  return (
    <Touchable
      {...semantics}
      label={[label, text ?? title].filter(Boolean).join(": ")}
      onPress={goToSelectorScreen}
      style={styles.target}
    >
      <View style={[styles.box, roundedBorders ? styles.rounded : styles.square]}>
        <Text numberOfLines={1} style={[styles.text, text === undefined && styles.placeholder]}>
          {text ?? title}
        </Text>
        <VectorIcon type="fontawesome" name="chevron-down" size={12} style={styles.icon} />
      </View>
    </Touchable>
  );
}

/**
 * The target is 44 high and the box 40, so a tap just above or below the border still counts.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  target: { height: 44, justifyContent: "center" },
  box: {
    height: 40,
    flexDirection: "row",
    alignItems: "center",
    paddingHorizontal: 15,
    borderWidth: 1,
    backgroundColor: centerChannelBg,
  },
  rounded: { borderRadius: 4, borderColor: changeOpacity(centerChannelColor, 0.2) },
  /** As wide as the form, like its other fields. */
  square: { borderLeftWidth: 0, borderRightWidth: 0, borderColor: changeOpacity(centerChannelColor, 0.1) },
  text: { flex: 1, fontSize: 14, color: centerChannelColor },
  placeholder: { color: changeOpacity(centerChannelColor, 0.6) },
  icon: { marginLeft: 10, color: changeOpacity(centerChannelColor, 0.6) },
}));
