import { Text } from "react-native";
import { useSelector, useStore } from "react-redux";
import { autocompleteChannelsForSearch, searchChannels } from "@/actions/channels/channels";
import type { SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { useFoundIds } from "@/components/autocomplete/use_found_ids";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { RequestStatus } from "@/model/constants/request_status";
import { isMinimumServerVersion } from "@/model/server_version";
import { matchChannelMention } from "@/model/suggestions/triggers";
import { getChannelsNameMapInCurrentTeam } from "@/selectors/channels";
import { getAllChannels, getCurrentTeamId } from "@/selectors/common";
import { filterMyChannels, filterOtherChannels } from "@/selectors/suggested_channels";
import type { StoreState } from "@/state/types/store";

const ROW_HEIGHT = 44;
const SEARCH_DELAY_MS = 200;

const findsConversations = (state: StoreState) =>
  isMinimumServerVersion(state.entities.general.serverVersion, 5, 4);

/** Asks the server for more channels once the user pauses. Tells whether it is being asked. */
function useChannelSearch(term: string | undefined): boolean {
  const teamId = useSelector(getCurrentTeamId);
  const search = useSelector(findsConversations) ? autocompleteChannelsForSearch : searchChannels;
  useServerAnswers(term, (name) => search(teamId, name), SEARCH_DELAY_MS);
  return useSelector(
    ({ requests }: StoreState) =>
      term !== undefined && requests.channels.getChannels.status === RequestStatus.STARTED,
  );
}

function ChannelMentionItem({ channelId }: { channelId: string }) {
  const styles = getStyles(useTheme());
  const channel = useSelector((state: StoreState) => getAllChannels(state)[channelId]);
  return (
    <Text numberOfLines={1} style={styles.text}>
      {channel?.display_name}
      <Text style={styles.name}>{` (~${channel?.name})`}</Text>
    </Text>
  );
}

/** Which channels can be linked with what is being written. */
export function useChannelMentionSuggestions(writing: Writing): SuggestionSection[] {
  const { getState } = useStore<StoreState>();
  const trigger = useTrigger(writing, matchChannelMention);
  const term = trigger?.term;
  const isLoading = useChannelSearch(term);
  const myChannels = useFoundIds(filterMyChannels, term);
  const otherChannels = useFoundIds(filterOtherChannels, term);
  const isComplete = useSelector(
    (state: StoreState) => term === "" || Boolean(term && getChannelsNameMapInCurrentTeam(state)[term]),
  );
  if (!trigger) {
    return [];
  }
  const channels = {
    trigger,
    isComplete,
    rowHeight: ROW_HEIGHT,
    renderRow: (id: string) => <ChannelMentionItem channelId={id} />,
    getCompletion: (id: string) => `~${getAllChannels(getState())[id]?.name} `,
  };
  const sections: SuggestionSection[] = [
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
  return sections.filter(({ ids, isLoading: willFollow }) => ids.length > 0 || willFollow);
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  text: { flex: 1, fontSize: 15, color: centerChannelColor },
  name: { color: changeOpacity(centerChannelColor, 0.6) },
}));
