/*
 * Shows the name of the current channel as a button within a heading, with icons for an archived
 * and a muted channel. One selector gathers the name and both flags, from which the visible row
 * and the spoken label are built.
 */
import { StyleSheet, Text, View } from "react-native";
import { shallowEqual } from "react-redux";
import { useSelector } from "@/components/store_hooks";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { getCurrentChannel, isCurrentChannelMuted } from "@/selectors/channels";

export function ChannelTitle({ onPress }: { onPress: () => void }) {
  const { sidebarHeaderTextColor: color } = useTheme();
  const { formatMessage } = useFormatter();
  // The selector builds a new object on each call. Without shallowEqual it would count as changed
  // after every store update and render the title again.
  const { name, isArchived, isMuted } = useSelector((state) => {
    const channel = getCurrentChannel(state);
    return {
      name: channel?.display_name ?? "",
      isArchived: channel !== undefined && channel.delete_at !== 0,
      isMuted: isCurrentChannelMuted(state),
    };
  }, shallowEqual);
  // The empty view has the same flexible style as the real heading, so the buttons to its right
  // keep their place until a name is known.
  if (name === "") {
    return <View style={styles.heading} />;
  }
  // Flags that don't apply leave false in the list, which the filter removes. A muted channel
  // "Town" that isn't archived is read as "Town, Muted".
  const label = [
    name,
    isArchived && formatMessage({ id: "search_item.channelArchived", defaultMessage: "Archived" }),
    isMuted && formatMessage({ id: "mobile.channel_title.muted", defaultMessage: "Muted" }),
  ];
  return (
    // A heading within the button would go unheard.
    <View accessibilityRole="header" style={styles.heading}>
      <Touchable label={label.filter(Boolean).join(", ")} onPress={onPress} style={styles.title}>
        {isArchived && <VectorIcon type="fontawesome" name="archive" size={17} style={{ color }} />}
        <Text numberOfLines={1} style={[styles.name, { color }]}>
          {name}
        </Text>
        <VectorIcon type="fontawesome" name="chevron-down" size={12} style={{ color }} />
        {isMuted && (
          <VectorIcon type="fontawesome" name="bell-slash-o" size={15} style={{ color, opacity: 0.6 }} />
        )}
      </Touchable>
    </View>
  );
}

/**
 * The name may shrink, so a long one is cut off on its single line instead of pushing the icons
 * out of the row.
 */
const styles = StyleSheet.create({
  heading: { flex: 1, alignSelf: "stretch" },
  title: { flex: 1, flexDirection: "row", alignItems: "center", gap: 8 },
  name: { flexShrink: 1, fontSize: 18, fontWeight: "bold" },
});
