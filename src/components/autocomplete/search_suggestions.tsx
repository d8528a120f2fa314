/*
 * Builds the suggestion sections for writing a search: people whose posts are wanted, and channels
 * or conversations to search in. Both hooks match the text against a trigger, look up ids for its
 * term in the state and ask the server for more, whose answers show up through the same selectors.
 * Sections carry ids, not records; names are read from the state when a suggestion is chosen. The
 * completion takes the place of all that `match` finds, so it has to bring the search prefix along
 * with the name.
 */
import { autocompleteUsers } from "@/actions/people/users";
import { AtMentionItem } from "@/components/autocomplete/at_mention_item";
import { ChannelMentionItem, ConversationItem } from "@/components/autocomplete/channel_mention_item";
import { PLAIN_ROW_HEIGHT, type SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { canFindConversations, useChannelAnswers } from "@/components/autocomplete/use_channel_answers";
import { useFoundIds } from "@/components/autocomplete/use_found_ids";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { useSelector, useStore } from "@/components/store_hooks";
import { getMentionName } from "@/model/people/user_utils";
import { matchAtMentionInSearch, matchChannelMentionInSearch } from "@/model/suggestions/triggers";
import { getChannelsNameMapInCurrentTeam } from "@/selectors/channels";
import { getAllChannels, getCurrentTeamId, getMyChannelMemberships } from "@/selectors/common";
import {
  filterDirectAndGroupMessages,
  filterPrivateChannels,
  filterPublicChannels,
  getChannelNameForSearchAutocomplete,
} from "@/selectors/suggested_channels";
import { filterMembersInCurrentTeam } from "@/selectors/suggested_people";
import { getUser, getUserByUsername } from "@/selectors/users";

/** Whose posts can be searched for. */
export function useAuthorSuggestions(writing: Writing): SuggestionSection[] {
  const { getState } = useStore();
  const term = useTrigger(writing, matchAtMentionInSearch)?.term;
  const teamId = useSelector(getCurrentTeamId);
  const ids = useFoundIds(filterMembersInCurrentTeam, term);
  // An absent or empty term counts as complete, and so does an exact username; a key then chooses
  // a row only after somebody has moved to it. If "john" exists but "jo" does not, "jo" is
  // incomplete and the first row can be preselected.
  const isComplete = useSelector((state) => !term || getUserByUsername(state, term) !== undefined);
  useServerAnswers(term, (name) => autocompleteUsers(name, teamId));
  // Without a trigger the section is still returned, but with no ids, and `getShownSections` drops
  // it.
  return [
    {
      key: "teamMembers",
      title: { id: "mobile.suggestion.members", defaultMessage: "Members" },
      match: matchAtMentionInSearch,
      isComplete,
      ids,
      rowHeight: PLAIN_ROW_HEIGHT,
      renderRow: (id) => <AtMentionItem userId={id} />,
      // Reads the user when the choice is made, so a changed name needs no new section. The space
      // at the end separates the name from what is written next: "anna" gives "from: anna ".
      getCompletion: (id) => `from: ${getMentionName(getUser(getState(), id) ?? {})} `,
    },
  ];
}

/** In which channels and conversations posts can be searched for. */
export function usePlaceSuggestions(writing: Writing): SuggestionSection[] {
  const { getState } = useStore();
  const trigger = useTrigger(writing, matchChannelMentionInSearch);
  const term = trigger?.term;
  const isLoading = useChannelAnswers(term);
  const memberships = useSelector(getMyChannelMemberships);
  const publicChannels = useFoundIds(filterPublicChannels, term);
  const privateChannels = useFoundIds(filterPrivateChannels, term);
  const conversations = useFoundIds(filterDirectAndGroupMessages, term);
  const hasConversations = useSelector(canFindConversations);
  // The map is keyed by channel name, so a term that equals only a display name is not complete.
  const isComplete = useSelector(
    (state) => !term || getChannelsNameMapInCurrentTeam(state)[term] !== undefined,
  );
  // This has to stay below the hooks, since React needs the same ones in the same order at each
  // render.
  if (!trigger) {
    return [];
  }
  // Keeps the prefix that the user wrote: "in:tow" can become "in: town-square ", while a trigger
  // that does not start with "in:" gets "channel:".
  const flag = trigger.text.startsWith("in:") ? "in:" : "channel:";
  // What the sections share. The completion writes the channel's name, not its display name.
  const channels = {
    match: matchChannelMentionInSearch,
    isComplete,
    rowHeight: PLAIN_ROW_HEIGHT,
    renderRow: (id: string) => <ChannelMentionItem channelId={id} />,
    getCompletion: (id: string) => `${flag} ${getAllChannels(getState())[id]?.name} `,
  };
  return [
    {
      ...channels,
      key: "publicChannels",
      title: { id: "suggestion.search.public", defaultMessage: "Public Channels" },
      ids: publicChannels.filter((id) => memberships[id]),
    },
    {
      ...channels,
      key: "privateChannels",
      title: { id: "suggestion.search.private", defaultMessage: "Private Channels" },
      ids: privateChannels,
    },
    {
      ...channels,
      key: "directAndGroupMessages",
      title: { id: "suggestion.search.direct", defaultMessage: "Direct Messages" },
      ids: hasConversations ? conversations : [],
      isLoading: hasConversations && isLoading,
      renderRow: (id) => <ConversationItem channelId={id} />,
      getCompletion: (id) =>
        `${flag} @${getChannelNameForSearchAutocomplete(getState(), id).replaceAll(" ", "")} `,
    },
  ];
}
