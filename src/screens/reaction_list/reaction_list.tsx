/*
 * Shows the reactions to one post in a panel that slides up, with tabs that narrow the list to one
 * emoji. The reactions come from the store by post id, are grouped by emoji name, counted for the
 * header and flattened again into rows. The chosen name is the only state kept here, so a reaction
 * that arrives or goes while the panel is open changes tabs and rows alike.
 */
import { useEffect, useRef, useState } from "react";
import { getMissingProfilesByIds } from "@/actions/people/missing_people";
import { useWidthBeside } from "@/components/drawer_layout/tablet_width";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { countReactions, getReactionsByName } from "@/model/posts/reactions";
import type { ReactionRecord } from "@/model/types/posts";
import { SlideUpPanel } from "@/platform/views/slide_up_panel";
import type { SlideUpPanelRef } from "@/platform/views/types/slide_up_panel";
import { REACTION_HEADER_HEIGHT, ReactionHeader } from "@/screens/reaction_list/reaction_header";
import { ReactionRow } from "@/screens/reaction_list/reaction_row";
import { getReactionsForPosts } from "@/selectors/posts";

/**
 * One shared object, so that a post without reactions gives the selector the same value each time.
 * A new one at each call would look like a change and run the effect below again.
 */
const NONE: Readonly<Record<string, ReactionRecord>> = {};

/** Who has reacted to a post, and with what. */
export function ReactionList({ postId }: ScreenProps["ReactionList"]) {
  const dispatch = useDispatch();
  const { pop } = useScreen();
  const panel = useRef<SlideUpPanelRef>(null);
  const widthBeside = useWidthBeside();
  const reactions = useSelector((state) => getReactionsForPosts(state)[postId] ?? NONE);
  const groups = getReactionsByName(reactions);
  const emojis = countReactions(groups);
  /** The name of an emoji; nothing stands for all. */
  const [selected, setSelected] = useState<string>();
  // Without a selection the rows follow the order of the tabs. A selected name that is no longer
  // among the groups gives an empty list.
  const names = selected === undefined ? emojis.map(({ name }) => name) : [selected];

  // The rows stay empty for people whose profiles aren't held, so these are asked for again
  // whenever the reactions change. Somebody with two reactions is named twice in the list.
  useEffect(() => {
    void dispatch(getMissingProfilesByIds(Object.values(reactions).map(({ user_id }) => user_id)));
  }, [reactions]);
  useScreenEvents({ backPress: () => panel.current?.closeWithAnimation() });
  return (
    <SlideUpPanel
      ref={panel}
      widthBeside={widthBeside}
      initialPosition={0.55}
      headerHeight={REACTION_HEADER_HEIGHT}
      header={
        <ReactionHeader
          emojis={emojis}
          selected={selected}
          onSelect={(name) => {
            setSelected(name);
            // The offset belonged to the former rows; the new ones are to be read from their
            // start.
            panel.current?.scrollToTop();
          }}
        />
      }
      onRequestClose={pop}
    >
      {names
        .flatMap((name) => groups.get(name) ?? [])
        .map(({ emoji_name, user_id }) => (
          <ReactionRow key={`${emoji_name}-${user_id}`} emojiName={emoji_name} userId={user_id} />
        ))}
    </SlideUpPanel>
  );
}
