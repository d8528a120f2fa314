/*
 * Works out the suggestions for a channel link begun with a tilde: the person's own channels
 * first, then others. The term filters what the store holds while `useChannelAnswers` deals with
 * the server, so rows can be there before an answer is.
 */
import { ChannelMentionItem } from "@/components/autocomplete/channel_mention_item";
import { PLAIN_ROW_HEIGHT, type SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { useChannelAnswers } from "@/components/autocomplete/use_channel_answers";
import { useFoundIds } from "@/components/autocomplete/use_found_ids";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { useSelector, useStore } from "@/components/store_hooks";
import { matchChannelMention } from "@/model/suggestions/triggers";
import { getChannelsNameMapInCurrentTeam } from "@/selectors/channels";
import { getAllChannels } from "@/selectors/common";
import { filterMyChannels, filterOtherChannels } from "@/selectors/suggested_channels";

/** Which channels can be linked with what is being written. */
export function useChannelMentionSuggestions(writing: Writing): SuggestionSection[] {
  const { getState } = useStore();
  const trigger = useTrigger(writing, matchChannelMention);
  const term = trigger?.term;
  const isLoading = useChannelAnswers(term);
  const myChannels = useFoundIds(filterMyChannels, term);
  const otherChannels = useFoundIds(filterOtherChannels, term);
  // A lone tilde means "about".
  const isComplete = useSelector(
    (state) => !term || getChannelsNameMapInCurrentTeam(state)[term] !== undefined,
  );
  // Comes after all the hooks, which React has to meet in the same order each time.
  if (!trigger) {
    return [];
  }
  const channels = {
    match: matchChannelMention,
    isComplete,
    rowHeight: PLAIN_ROW_HEIGHT,
    renderRow: (id: string) => <ChannelMentionItem channelId={id} />,
    // Puts in the channel's `name`, not the title shown first in the row, and reads it at the time
    // of the choice. A channel with the name "town-square" gives "~town-square " with a space at
    // the end.
    getCompletion: (id: string) => `~${getAllChannels(getState())[id]?.name} `,
  };
  // Only the second section carries `isLoading`.
  return [
    {
      ...channels,
      key: "myChannels",
      title: { id: "suggestion.mention.channels", defaultMessage: "My Channels" },
      ids: myChannels,
    },
    {
      ...channels,
      key: "otherChannels",
      title: { id: "suggestion.mention.morechannels", defaultMessage: "Other Channels" },
      ids: otherChannels,
      isLoading,
    },
  ];
}
