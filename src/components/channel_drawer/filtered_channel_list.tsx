import { useEffect, useState } from "react";
import { useDispatch, useSelector, useStore } from "react-redux";
import { searchChannelsTemp } from "@/actions/channels";
import { makeGroupMessageVisibleIfNecessary } from "@/actions/conversation_visibility";
import { getProfilesInTeam, searchProfiles } from "@/actions/users";
import type { SelectChannel } from "@/components/channel_drawer/channel_item";
import { DrawerList } from "@/components/channel_drawer/drawer_list";
import { getSearchRows } from "@/components/channel_drawer/drawer_rows";
import { getCurrentChannelId, getCurrentTeamId, getUsers } from "@/selectors/common";
import {
  filterSections,
  getSearchSections,
  restrictsDirectMessages,
  type SearchSection,
} from "@/selectors/drawer_search";
import { General } from "@/state/constants/general";
import type { Dispatch } from "@/state/types/actions";
import type { ChannelRecord } from "@/state/types/channels";
import type { StoreState } from "@/state/types/store";
import { isGroupChannel } from "@/utils/channel_utils";

interface FilteredChannelListProps {
  term: string;
  onSelectChannel: SelectChannel;
}

/** Asks the server for people and channels once the typing pauses. Returns the channels. */
function useServerSearch(term: string): readonly ChannelRecord[] {
  const dispatch = useDispatch<Dispatch>();
  const teamId = useSelector(getCurrentTeamId);
  const [found, setFound] = useState<readonly ChannelRecord[]>([]);
  useEffect(() => {
    if (!term) {
      return;
    }
    let isWanted = true;
    const timer = setTimeout(async () => {
      void dispatch(searchProfiles(term));
      const { data } = await dispatch(searchChannelsTemp(teamId, term));
      if (isWanted && data) {
        setFound(data);
      }
    }, General.SEARCH_TIMEOUT_MILLISECONDS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [term, teamId, dispatch]);
  return found;
}

/** Made anew when there is somebody or something new to find, but not with every post that arrives. */
function useSections(term: string, found: readonly ChannelRecord[]): readonly SearchSection[] {
  const { getState } = useStore<StoreState>();
  const profiles = useSelector(getUsers);
  const [sections, setSections] = useState(() => getSearchSections(getState(), found));
  useEffect(() => setSections(getSearchSections(getState(), found)), [term, found, profiles, getState]);
  return sections;
}

/** Everything that the user can jump to and that matches the term. */
export function FilteredChannelList({ term, onSelectChannel }: FilteredChannelListProps) {
  const dispatch = useDispatch<Dispatch>();
  const found = useServerSearch(term);
  const sections = useSections(term, found);
  const currentChannelId = useSelector(getCurrentChannelId);
  const teamId = useSelector(getCurrentTeamId);
  const needsTeamMembers = useSelector(restrictsDirectMessages);
  useEffect(() => {
    if (needsTeamMembers) {
      void dispatch(getProfilesInTeam(teamId));
    }
  }, [needsTeamMembers, teamId, dispatch]);

  const select: SelectChannel = (channel, ...rest) => {
    if (isGroupChannel(channel)) {
      void dispatch(makeGroupMessageVisibleIfNecessary(channel.id));
    }
    onSelectChannel(channel, ...rest);
  };
  return (
    <DrawerList
      rows={getSearchRows(filterSections(sections, term, currentChannelId))}
      onSelectChannel={select}
      dismissesKeyboard
    />
  );
}
