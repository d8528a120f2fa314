/*
 * Shows a post's reactions as a row of chips, one for each emoji, with a button to add another.
 * The outer component decides whether there is anything to show; the inner one dispatches a load
 * when the store has no entry for the post, and draws nothing until there is one. Taps dispatch an
 * addition or a removal, and the chips follow the store.
 */
import { useEffect } from "react";
import { StyleSheet } from "react-native";
import { getReactionsForPost, react, removeReaction } from "@/actions/posts/reactions";
import { Navigator } from "@/components/navigator/navigator";
import { AddReactionIcon } from "@/components/reactions/add_reaction_icon";
import { Reaction } from "@/components/reactions/reaction";
import { showAddReaction } from "@/components/reactions/show_add_reaction";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { changeOpacity } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { getReactionsByName } from "@/model/posts/reactions";
import { SidewaysView } from "@/platform/views/sideways_view";
import { getCurrentUserId } from "@/selectors/common";
import { canAddReaction, canRemoveReaction } from "@/selectors/post_permissions";
import { getPost, getReactionsForPosts, hasReactions } from "@/selectors/posts";
import type { StoreState } from "@/state/types/store";
import { useTapGuard } from "@/utils/tap_guard";

/** Others' beyond these are meant to make the app freeze. The list of who has reacted has them all. */
const MOST_EMOJIS = 50;

interface ReactionsProps {
  postId: string;
  /** Where the button stands with which to add one. */
  position?: "left" | "right";
}

const getChannelId = (state: StoreState, postId: string) => getPost(state, postId)?.channel_id ?? "";

/** With which emoji people have reacted to a post. A tap adds the user's own reaction, or takes it back. */
export function Reactions(props: ReactionsProps) {
  // Asked outside the row, so that the row's selectors and its loading effect exist for posts with
  // reactions alone.
  const isShown = useSelector((state) => hasReactions(state, props.postId));
  return isShown && <ReactionRow {...props} />;
}

function ReactionRow({ postId, position = "right" }: ReactionsProps) {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const { centerChannelColor } = useTheme();
  const reactions = useSelector((state) => getReactionsForPosts(state)[postId]);
  const userId = useSelector(getCurrentUserId);
  const canAdd = useSelector((state) => canAddReaction(state, getChannelId(state, postId)));

  // A missing entry alone counts as not loaded. The effect depends on this flag and not on the
  // reactions, or it would run again with every change to them.
  const isLoaded = reactions !== undefined;
  useEffect(() => {
    if (!isLoaded) {
      void dispatch(getReactionsForPost(postId));
    }
  }, [isLoaded, postId]);

  const add = (emojiName: string) => void dispatch(react(postId, emojiName));
  const choose = useTapGuard(() => showAddReaction(add));
  // Own reactions can only be taken back and others' only joined; without the permission a tap
  // does nothing. The right to remove is read from the store at the moment of the tap, as nothing
  // drawn depends on it, unlike `canAdd`.
  const toggle = (emojiName: string, isOwn: boolean) => {
    if (!isOwn && canAdd) {
      add(emojiName);
    } else if (isOwn && canRemoveReaction(getState(), getChannelId(getState(), postId))) {
      void dispatch(removeReaction(postId, emojiName));
    }
  };
  const showAll = useTapGuard(() =>
    Navigator.showModal({ screen: "ReactionList", overlay: true, passProps: { postId } }),
  );
  // Has to stay below the last hook: React needs the same hooks in the same order on every render.
  if (!reactions) {
    return null;
  }
  const addButton = canAdd && (
    <Touchable
      label={{ id: "mobile.post_info.add_reaction" }}
      onPress={choose}
      style={styles.button}
      pressedStyle={{ opacity: 0.5 }}
    >
      <AddReactionIcon color={changeOpacity(centerChannelColor, 0.5)} />
    </Touchable>
  );
  // If Ann and Ben chose "smile" and Ben alone "heart", Ben gets a count of 2 and of 1, both his
  // own; for Ann "heart" isn't.
  const groups = [...getReactionsByName(reactions)].map(([emojiName, group]) => ({
    emojiName,
    count: group.length,
    isOwn: group.some(({ user_id }) => user_id === userId),
  }));
  // `place` counts before the filter: places 0 to 49 pass, and an own reaction at place 70 is
  // still there to be taken back.
  return (
    <SidewaysView style={styles.row}>
      {position === "left" && addButton}
      {groups
        .filter(({ isOwn }, place) => isOwn || place < MOST_EMOJIS)
        .map(({ emojiName, count, isOwn }) => (
          <Reaction
            key={emojiName}
            emojiName={emojiName}
            count={count}
            highlight={isOwn}
            onPress={() => toggle(emojiName, isOwn)}
            onLongPress={showAll}
          />
        ))}
      {position === "right" && addButton}
    </SidewaysView>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: "center", gap: 6 },
  button: { width: 40, height: 44, borderRadius: 8, alignItems: "center", justifyContent: "center" },
});
