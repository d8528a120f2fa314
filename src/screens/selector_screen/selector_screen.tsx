/*
 * Offers a searchable list from which one user, channel or option is chosen for the menu action
 * that the store holds as selected. SelectorScreen reads that action once and picks one of three
 * lists by its data source. Users and channels are fetched in numbered pages and searched on the
 * server, whereas options come with the action and are filtered on the device. Each list reports a
 * tapped row to the same handler, which closes the screen and passes the choice to onSelect.
 */
import { useState } from "react";
import { getChannels, searchChannels } from "@/actions/channels/channels";
import { getProfiles, searchProfiles } from "@/actions/people/users";
import { ChannelListRow } from "@/components/custom_list/channel_list_row";
import { byNumber, inOnePage } from "@/components/custom_list/pages";
import { listProfiles, loadingText } from "@/components/custom_list/profile_sections";
import { SearchableList } from "@/components/custom_list/searchable_list";
import { usePages } from "@/components/custom_list/use_pages";
import { UserListRow } from "@/components/custom_list/user_list_row";
import { useScreen } from "@/components/navigator/use_screen";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { filterChannelsMatchingTerm } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { ViewTypes } from "@/model/constants/view";
import type { ChoiceOption } from "@/model/types/integrations";
import { SelectorOptionRow } from "@/screens/selector_screen/selector_option_row";
import { getCurrentTeamId } from "@/selectors/common";
import type { SelectorChoice } from "@/state/types/views";
import { useTapGuard } from "@/utils/tap_guard";

interface ChoicesProps {
  onRowPress: (id: string, choice: SelectorChoice) => void;
}

function UserChoices({ onRowPress }: ChoicesProps) {
  const dispatch = useDispatch();
  // The first function loads the plain list page by page; the second answers a term with a single
  // page of results.
  const pages = usePages(
    byNumber((page) => dispatch(getProfiles(page, General.PROFILE_CHUNK_SIZE))),
    (term) => inOnePage(() => dispatch(searchProfiles(term))),
  );
  return (
    <SearchableList
      {...listProfiles(pages.items, pages.term)}
      renderItem={(row) => <UserListRow {...row} />}
      onRowPress={onRowPress}
      pages={pages}
      loadingText={loadingText}
    />
  );
}

/**
 * Lists channels of the current team only, as both the paging and the search are given its id.
 */
function ChannelChoices({ onRowPress }: ChoicesProps) {
  const dispatch = useDispatch();
  const teamId = useSelector(getCurrentTeamId);
  const pages = usePages(
    byNumber((page) => dispatch(getChannels(teamId, page, General.CHANNELS_CHUNK_SIZE))),
    (term) => inOnePage(() => dispatch(searchChannels(teamId, term))),
  );
  // The items are matched against the term on the device too, so a row has to pass
  // filterChannelsMatchingTerm whatever the server sent.
  return (
    <SearchableList
      data={filterChannelsMatchingTerm(pages.items, pages.term)}
      renderItem={(row) => <ChannelListRow {...row} />}
      onRowPress={onRowPress}
      pages={pages}
      loadingText={{ id: "mobile.loading_channels", defaultMessage: "Loading Channels..." }}
    />
  );
}

function OptionChoices({ options, onRowPress }: ChoicesProps & { options: readonly ChoiceOption[] }) {
  // Options without a text are dropped first, so the filter below can lower the case of each one
  // that is left. They make up a single page, and no search function is given.
  const pages = usePages(async () => ({ items: options.filter(({ text }) => text) }));
  // Only the beginning of a text counts: "ap" finds "Apple" but not "Pineapple".
  const wanted = pages.term.toLowerCase();
  return (
    <SearchableList
      data={pages.items.filter(({ text }) => text.toLowerCase().startsWith(wanted))}
      renderItem={(row) => <SelectorOptionRow {...row} />}
      onRowPress={onRowPress}
      pages={pages}
      loadingText={{ id: "mobile.loading_options", defaultMessage: "Loading Options..." }}
    />
  );
}

/** The people, channels or options from which a field of a dialog or a menu in a post is filled. */
export function SelectorScreen() {
  const { pop } = useScreen();
  const { getState } = useStore();
  // Read once, on the first render, and not subscribed to: if the store's selected action changes
  // while the screen is open, the list and the receiver of the choice stay the same.
  const [{ dataSource, options, onSelect }] = useState(() => getState().views.post.selectedMenuAction);
  const choose = useTapGuard((_id: string, choice: SelectorChoice) => {
    // What follows from the choice begins after this step.
    void pop();
    onSelect?.(choice);
  });
  // Any data source other than users or channels, a missing one included, leads to the options,
  // and an action without options gives an empty list.
  return dataSource === ViewTypes.DATA_SOURCE_USERS ? (
    <UserChoices onRowPress={choose} />
  ) : dataSource === ViewTypes.DATA_SOURCE_CHANNELS ? (
    <ChannelChoices onRowPress={choose} />
  ) : (
    <OptionChoices options={options ?? []} onRowPress={choose} />
  );
}
