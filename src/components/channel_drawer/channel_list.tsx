/*
 * Lays out the drawer's channel page: a header with the search field and the button to the teams,
 * above either the sectioned channels or the results for a term. The typed text lives in a live
 * text object, and the results take a deferred copy of it, so they may lag behind the field. The
 * sectioned list stays mounted below the results, inert and transparent, and is there again when
 * the search ends. A choice from either list goes through one function that also cancels the
 * search, which the parent can do as well through the ref.
 */
import { type Ref, useDeferredValue, useImperativeHandle, useRef, useState } from "react";
import { View } from "react-native";
import type { SelectChannel } from "@/components/channel_drawer/channel_item";
import { FilteredChannelList } from "@/components/channel_drawer/filtered_channel_list";
import { SectionedChannelList } from "@/components/channel_drawer/sectioned_channel_list";
import { SwitchTeamsButton } from "@/components/channel_drawer/switch_teams_button";
import { SearchBar, type SearchBarRef } from "@/components/search_bar/search_bar";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { ViewTypes } from "@/model/constants/view";
import { InertView } from "@/platform/views/inert_view";
import { createLiveText } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";

export interface ChannelListRef {
  cancelSearch(): void;
}

interface ChannelListProps {
  ref?: Ref<ChannelListRef>;
  onSelectChannel: SelectChannel;
  /** For a channel that the user is not in yet, or a person. */
  onJoinChannel: SelectChannel;
  onShowTeams: () => void;
  onSearchStart: () => void;
  onSearchEnds: () => void;
}

/** The drawer's page with the channels, and the field that searches everything to jump to. */
export function ChannelList({
  ref,
  onSelectChannel,
  onJoinChannel,
  onShowTeams,
  onSearchStart,
  onSearchEnds,
}: ChannelListProps) {
  const styles = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  const searchBar = useRef<SearchBarRef>(null);
  const [isSearching, setIsSearching] = useState(false);
  const [text] = useState(() => createLiveText());
  const term = useLivePart(text, (written) => written.text);
  // The field never waits for the list.
  const listedTerm = useDeferredValue(isSearching ? term : undefined);
  // The test is against undefined, so an empty term still shows the results list as long as the
  // search is on.
  const hasResults = listedTerm !== undefined;
  const cancelSearch = () => searchBar.current?.cancel();
  useImperativeHandle(ref, () => ({ cancelSearch }));

  const select: SelectChannel = (channel, currentChannelId) => {
    // Entries marked as fake go to the join handler, the others straight to the selection. The
    // search is cancelled after that call, without waiting for anything the handler may have
    // started.
    (channel.fake ? onJoinChannel : onSelectChannel)(channel, currentChannelId);
    cancelSearch();
  };
  return (
    <View style={styles.page}>
      <View style={styles.header}>
        <SearchBar
          ref={searchBar}
          placeholder={formatMessage({ id: "mobile.channel_drawer.search", defaultMessage: "Jump to..." })}
          text={text}
          onStart={() => {
            setIsSearching(true);
            onSearchStart();
          }}
          onCancelButtonPress={() => {
            // The parent keeps its own search flag, so it has to hear of the end too. Emptying the
            // text keeps the old term from coming back with the next search.
            onSearchEnds();
            setIsSearching(false);
            text.set("");
          }}
          leftComponent={<SwitchTeamsButton onShowTeams={onShowTeams} />}
        />
      </View>
      <View style={styles.page}>
        <InertView isInert={hasResults} style={[styles.page, hasResults && styles.hidden]}>
          <SectionedChannelList onSelectChannel={select} />
        </InertView>
        {hasResults && (
          <View style={styles.results}>
            <FilteredChannelList term={listedTerm} onSelectChannel={select} />
          </View>
        )}
      </View>
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ sidebarHeaderTextColor }) => ({
  page: { flex: 1 },
  hidden: { opacity: 0 },
  results: { position: "absolute", inset: 0 },
  header: {
    height: ViewTypes.ANDROID_TOP_PORTRAIT,
    borderBottomWidth: 1,
    borderBottomColor: changeOpacity(sidebarHeaderTextColor, 0.1),
  },
}));
