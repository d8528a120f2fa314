/*
 * Draws a row of a list whose ids stand either for a day or for a post. FoundPostRow tells the two
 * apart by the id alone, and gives a post's id on to PostRow and, where the surroundings ask for
 * it, to ChannelDisplayName. That one looks up the post's channel in the store and may mark it as
 * archived.
 */
import { Text, View } from "react-native";
import { shallowEqual } from "react-redux";
import { LocalizedText } from "@/components/localized_text";
import { PostRow } from "@/components/post/post_row";
import { DateSeparator } from "@/components/post_list/date_separator";
import { useSelector } from "@/components/store_hooks";
import { useSurroundings } from "@/components/surroundings";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { getDateForDateLine, isDateLine } from "@/model/posts/post_list_items";
import { getChannel } from "@/selectors/channels";
import { getPost } from "@/selectors/posts";
import type { StoreState } from "@/state/types/store";

/** A row of a list of found posts: the line of a day, or a post and where it is from. */
export function FoundPostRow({ id }: { id: string }) {
  // Stays above the early return, as a hook has to run in the same order in each render, whichever
  // kind of id comes in.
  const { namesChannels } = useSurroundings();
  if (isDateLine(id)) {
    return <DateSeparator date={getDateForDateLine(id)} />;
  }
  // The name is a component of its own, so a list that doesn't name channels has no store
  // subscription for it.
  return (
    <>
      {namesChannels && <ChannelDisplayName postId={id} />}
      <PostRow postId={id} />
    </>
  );
}

/**
 * With no channel found, the name is undefined and isArchived is false. A delete_at of 0 counts as
 * not archived, any other number as archived.
 */
function selectChannel(state: StoreState, postId: string) {
  const channel = getChannel(state, getPost(state, postId)?.channel_id ?? "");
  return { name: channel?.display_name, isArchived: Boolean(channel?.delete_at) };
}

function ChannelDisplayName({ postId }: { postId: string }) {
  const { marksArchived } = useSurroundings();
  const styles = getStyles(useTheme());
  // selectChannel builds a new object at each call. Without shallowEqual the line would be drawn
  // again after any change of the store.
  const { name, isArchived } = useSelector((state) => selectChannel(state, postId), shallowEqual);
  return (
    <View style={styles.line}>
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {marksArchived && isArchived && (
        <View style={styles.archived}>
          <VectorIcon type="fontawesome" name="archive" size={14} style={styles.mark} />
          <LocalizedText id="search_item.channelArchived" defaultMessage="Archived" style={styles.mark} />
        </View>
      )}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  line: { flexDirection: "row", gap: 10, marginTop: 5, marginHorizontal: 16 },
  name: { flex: 1, fontSize: 14, fontWeight: "600", color: changeOpacity(centerChannelColor, 0.8) },
  archived: { flexDirection: "row", alignItems: "center", gap: 4 },
  mark: { fontSize: 14, color: fadeText(centerChannelColor) },
}));
