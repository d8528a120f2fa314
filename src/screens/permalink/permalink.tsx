/*
 * Shows one post among its neighbours on a card, and can lead from there to the post's channel.
 * The neighbours and their load state come from a hook, and the load state decides whether the
 * card holds a spinner, a refusal, a retry or the list. Leaving has two steps: a press changes the
 * card's place, and once the card is gone that place tells whether to enter the channel or just
 * dismiss the modal.
 */
import { useState } from "react";
import { enterChannelAnywhere } from "@/actions/channels/channel_visits";
import { Loading } from "@/components/loading";
import { LocalizedText } from "@/components/localized_text";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { PostList } from "@/components/post_list/post_list";
import { PostListRetry } from "@/components/post_list/post_list_retry";
import { useThread } from "@/components/post_list/use_thread";
import { type CardPlace, ScreenCard } from "@/components/screen_card";
import { useSelector } from "@/components/store_hooks";
import { TextButton } from "@/components/text_button";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useLastDefined } from "@/components/use_last_defined";
import { useTheme } from "@/components/use_theme";
import { useVisit } from "@/components/use_visit";
import { useFormatter } from "@/i18n/formatter_context";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { useNeighbours } from "@/screens/permalink/use_neighbours";
import { getChannel } from "@/selectors/channels";
import { getPost } from "@/selectors/posts";

/** Links in a preview lead nowhere. */
const stay = () => {};

/** A post among its neighbours, on a card over the screen. From there the way leads on to its channel. */
export function Permalink({ postId, isPermalink }: ScreenProps["Permalink"]) {
  const { visit } = useVisit();
  const formatter = useFormatter();
  const styles = getStyles(useTheme());
  const { dismissModal, push } = useScreen();
  const openThread = useThread(push);
  // "closed" and "passed" both take the card away; they differ in what `onGone` does afterwards.
  const [place, setPlace] = useState<CardPlace>("open");
  const { postIds, loadState, retry } = useNeighbours(postId);
  // The last known channel is kept, so the title and the way to the channel survive when the post
  // vanishes from the store.
  const [channel] = useLastDefined(
    useSelector((state) => getChannel(state, getPost(state, postId)?.channel_id ?? "")),
  );
  // A refusal is told as such just for permalinks. After a 404 with no posts at hand, a permalink
  // shows the access message, while a post opened otherwise gets the retry.
  const isRefused = loadState === "refused" && isPermalink;

  // Runs after the card has gone. The screens above are closed without waiting for them, and the
  // visit starts at once.
  const goToChannel = async () => {
    void closeScreensAbove();
    const isThere =
      channel && (await visit({ find: enterChannelAnywhere(channel), displayName: channel.display_name }));
    // Without a known channel, or when the visit fails, nobody is told to scroll.
    if (isThere) {
      AppEventEmitter.emit("scroll-to-bottom", channel.id);
    }
  };
  const content = () => {
    if (loadState === "loading") {
      return <Loading />;
    }
    if (isRefused) {
      return (
        <LocalizedText
          id="permalink.error.access"
          defaultMessage="Permalink belongs to a deleted message or to a channel to which you do not have access."
          style={styles.refusal}
        />
      );
    }
    // The order of these checks counts: what arrives here is a failure, or a refusal of something
    // other than a permalink.
    if (loadState !== "loaded") {
      return <PostListRetry retry={retry} />;
    }
    return (
      <>
        <PostList
          list="permalink"
          postIds={postIds}
          highlightPostId={postId}
          onPostPress={openThread}
          onPermalinkPress={stay}
          onHashtagPress={stay}
        />
        <TextButton
          id="mobile.search.jump"
          defaultMessage="Jump to recent messages"
          onPress={() => setPlace("passed")}
          style={styles.jump}
          textStyle={styles.jumpText}
        />
      </>
    );
  };
  return (
    <ScreenCard
      title={
        isRefused
          ? formatter.formatMessage({ id: "mobile.search.no_results", defaultMessage: "No Results Found" })
          : (channel?.display_name ?? "")
      }
      icon={channel?.delete_at ? { type: "fontawesome", name: "archive" } : undefined}
      place={place}
      onClose={() => setPlace("closed")}
      onGone={() => void (place === "passed" ? goToChannel() : dismissModal())}
    >
      {content()}
    </ScreenCard>
  );
}

/**
 * The colours come from the theme, so the button and the faded refusal text change with it.
 */
const getStyles = makeStyleSheetFromTheme(({ buttonBg, buttonColor, centerChannelColor }) => ({
  refusal: {
    padding: 15,
    fontSize: 15,
    textAlign: "center",
    color: fadeText(centerChannelColor),
  },
  jump: { backgroundColor: buttonBg },
  jumpText: { fontSize: 15, fontWeight: "600", color: buttonColor },
}));
