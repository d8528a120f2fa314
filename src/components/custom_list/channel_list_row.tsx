/*
 * Draws one channel of a `CustomList` from its id: the record comes from the store, while the
 * frame, the check box and the press handling are left to `CustomListRow`. The props that concern
 * the choice are passed on untouched.
 */
import { useState } from "react";
import { Text, View } from "react-native";
import type { ListRowProps } from "@/components/custom_list/custom_list";
import { CustomListRow } from "@/components/custom_list/custom_list_row";
import type { ListItem } from "@/components/custom_list/list_item";
import { useSelector } from "@/components/store_hooks";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { makeGetChannel } from "@/selectors/channels";
import { toVisibleText } from "@/utils/visible_text";

/** A public channel to choose. */
export function ChannelListRow<Item extends ListItem>({
  id = "",
  item,
  onPress,
  ...choice
}: ListRowProps<Item>) {
  const styles = getStyles(useTheme());
  // `useState` calls the factory on the first render only, so each row keeps a selector of its own
  // instead of making a new one on every render.
  const [getChannel] = useState(makeGetChannel);
  const channel = useSelector((state) => getChannel(state, { id }));
  // An id that the store doesn't know, such as the default one, gives no row.
  if (!channel) {
    return null;
  }
  const name = channel.display_name;
  // Without `onPress` the frame gets undefined rather than a wrapper, which is how it knows to
  // draw a row that can't be pressed. The handler receives the list's item, not the channel from
  // the store.
  return (
    <CustomListRow {...choice} accessibilityLabel={name} onPress={onPress && (() => onPress(id, item))}>
      <View style={styles.texts}>
        <View style={styles.title}>
          <VectorIcon type="fontawesome" name="globe" size={16} style={styles.icon} />
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
        </View>
        {channel.purpose !== "" && (
          <Text numberOfLines={1} style={styles.purpose}>
            {toVisibleText(channel.purpose)}
          </Text>
        )}
      </View>
    </CustomListRow>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  texts: { flex: 1 },
  title: { flexDirection: "row", alignItems: "center" },
  icon: { color: centerChannelColor },
  name: { flex: 1, marginLeft: 5, fontSize: 16, color: centerChannelColor },
  purpose: { marginTop: 2, fontSize: 13, color: fadeText(centerChannelColor) },
}));
