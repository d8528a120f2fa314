/*
 * Renders a row of fixed height that asks for older posts of one channel and shows whether they
 * are on their way. The loading flag is read from the store by channel id, while the parent
 * supplies the request and decides whether a tap is needed.
 */
import { Pressable, StyleSheet } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { Spinner } from "@/components/spinner";
import { useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { SightView } from "@/platform/views/sight_view";

interface LoadMorePostsProps {
  channelId: string;
  loadMore: () => void;
  /** Nothing is loaded by itself any more. */
  needsTap: boolean;
}

const LOAD = { id: "mobile.posts_view.load_older", defaultMessage: "Load older messages" };
const LOADING = { id: "mobile.loading_posts", defaultMessage: "Loading messages..." };

/** Stands above the oldest post while there may be older ones. */
export function LoadMorePosts({ channelId, loadMore, needsTap }: LoadMorePostsProps) {
  const { formatMessage } = useFormatter();
  const { linkColor: color } = useTheme();
  // A channel without an entry in loadingPosts counts as not loading. While the flag is true the
  // row is disabled, so a second tap can't call loadMore again.
  const isLoading = useSelector((state) => Boolean(state.views.channel.loadingPosts[channelId]));
  // With needsTap false and nothing loading, the spinner stands here and a press still calls
  // loadMore. Once loading starts, the text LOADING takes its place.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={formatMessage(LOAD)}
      disabled={isLoading}
      onPress={loadMore}
      style={styles.row}
    >
      {isLoading || needsTap ? (
        <LocalizedText {...(isLoading ? LOADING : LOAD)} style={[styles.text, { color }]} />
      ) : (
        <SightView style={styles.spinner}>
          <Spinner size="small" color={color} />
        </SightView>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { height: 48, alignItems: "center", justifyContent: "center" },
  spinner: { height: 20 },
  text: { fontSize: 14, fontWeight: "600" },
});
