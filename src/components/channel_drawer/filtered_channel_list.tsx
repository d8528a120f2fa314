/*
 * Shows the matches for a search term, first from what the state already holds and then with what
 * the server finds. Channels from the server are kept in this component, while people reach the
 * store, and the changed profiles cause the sections to be built again. The sections are then
 * filtered by the term and flattened into rows. A message takes the place of the list only when
 * there are no rows and the answer belongs to the present term.
 */
import { useEffect, useState } from "react";
import { searchChannelsTemp } from "@/actions/channels/channels";
import { makeGroupMessageVisibleIfNecessary } from "@/actions/channels/conversation_visibility";
import { getProfilesInTeam, searchProfiles } from "@/actions/people/users";
import { CONNECTION_FAULT } from "@/components/alert_host/error_alerts";
import type { SelectChannel } from "@/components/channel_drawer/channel_item";
import { DrawerList } from "@/components/channel_drawer/drawer_list";
import { getSearchRows } from "@/components/channel_drawer/drawer_rows";
import { LocalizedText } from "@/components/localized_text";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useSpokenCount } from "@/components/use_spoken_count";
import { useTheme } from "@/components/use_theme";
import { isGroupChannel } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import type { ChannelRecord } from "@/model/types/channels";
import { getCurrentChannelId, getCurrentTeamId, getUsers } from "@/selectors/common";
import {
  filterSections,
  getSearchSections,
  restrictsDirectMessages,
  type SearchSection,
} from "@/selectors/drawer_search";

const NO_RESULTS = { id: "mobile.custom_list.no_results", defaultMessage: "No Results" };

interface FilteredChannelListProps {
  term: string;
  onSelectChannel: SelectChannel;
}

interface Answer {
  /** What was searched; undefined until there is an answer. */
  term?: string;
  hasFailed?: boolean;
  channels: readonly ChannelRecord[];
}

/** Asks the server for people and channels once the typing pauses. The people go to the state. */
function useServerSearch(term: string): Answer {
  const dispatch = useDispatch();
  const teamId = useSelector(getCurrentTeamId);
  const [answer, setAnswer] = useState<Answer>({ channels: [] });
  useEffect(() => {
    // An empty term asks nothing and leaves the last answer as it is. So an answer never carries
    // an empty term, and an empty field never counts as answered.
    if (!term) {
      return;
    }
    // Clearing the timer stops only a search that has not begun. This flag drops the reply of one
    // already on its way, which could otherwise replace the answer to a newer term.
    let isWanted = true;
    const timer = setTimeout(async () => {
      const [found, people] = await Promise.all([
        dispatch(searchChannelsTemp(teamId, term)),
        dispatch(searchProfiles(term)),
      ]);
      if (isWanted) {
        // One failed request is enough to mark the answer as failed. If the reply has no channels,
        // the earlier ones stay, so matches do not vanish with a lost connection.
        const hasFailed = Boolean(found.error ?? people.error);
        setAnswer(({ channels }) => ({ term, hasFailed, channels: found.data ?? channels }));
      }
    }, General.SEARCH_TIMEOUT_MILLISECONDS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [term, teamId, dispatch]);
  return answer;
}

/** Made anew when there is somebody or something new to find, but not with every post that arrives. */
function useSections(term: string, found: readonly ChannelRecord[]): readonly SearchSection[] {
  const { getState } = useStore();
  const profiles = useSelector(getUsers);
  const [sections, setSections] = useState(() => getSearchSections(getState(), found));
  // The whole state is read here, but only when one of the listed values changes. The term is
  // listed although the call does not take it, so each new term starts from the current state.
  // Until the effect has run, the previous sections are filtered by the new term.
  useEffect(() => setSections(getSearchSections(getState(), found)), [term, found, profiles, getState]);
  return sections;
}

/** Everything that the user can jump to and that matches the term. */
export function FilteredChannelList({ term, onSelectChannel }: FilteredChannelListProps) {
  const dispatch = useDispatch();
  const styles = getStyles(useTheme());
  const answer = useServerSearch(term);
  const sections = useSections(term, answer.channels);
  const currentChannelId = useSelector(getCurrentChannelId);
  const teamId = useSelector(getCurrentTeamId);
  const needsTeamMembers = useSelector(restrictsDirectMessages);
  useEffect(() => {
    // The team's profiles are loaded only under this restriction, and again when the team changes.
    if (needsTeamMembers) {
      void dispatch(getProfilesInTeam(teamId));
    }
  }, [needsTeamMembers, teamId, dispatch]);

  const select: SelectChannel = (channel, ...rest) => {
    // Started before the selection but not awaited, so the jump to the channel is not held up.
    if (isGroupChannel(channel)) {
      void dispatch(makeGroupMessageVisibleIfNecessary(channel.id));
    }
    onSelectChannel(channel, ...rest);
  };
  const rows = getSearchRows(filterSections(sections, term, currentChannelId));
  // With "ab" typed and only "a" answered this is false, and an empty list is shown instead of a
  // message that would be too early.
  const isAnswered = answer.term === term;
  // Titles are rows too and must not be counted: sections with 3 and 1 channels make 6 rows but a
  // count of 4.
  const count = rows.filter(({ kind }) => kind === "channel").length;
  // Stays undefined until the answer for this term is in. A failure is reported only when nothing
  // was found; otherwise the count goes out as usual.
  useSpokenCount(isAnswered ? (answer.hasFailed && count === 0 ? "failed" : count) : undefined);
  return rows.length === 0 && isAnswered ? (
    <LocalizedText {...(answer.hasFailed ? CONNECTION_FAULT : NO_RESULTS)} style={styles.nothing} />
  ) : (
    <DrawerList rows={rows} subject={term} onSelectChannel={select} dismissesKeyboard />
  );
}

const getStyles = makeStyleSheetFromTheme(({ sidebarText }) => ({
  nothing: {
    marginTop: 24,
    paddingHorizontal: 15,
    textAlign: "center",
    fontSize: 15,
    color: fadeText(sidebarText),
  },
}));
