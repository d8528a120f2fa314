/*
 * Gathers people from a paged, searchable list and opens a conversation with them. A tap on a row
 * goes through choose, which adds the id to the choice held by useChoice; the bar's start button
 * then hands the whole choice to startWith, which makes a direct or a group channel and visits it.
 * A tap on the user's own row skips the choice and starts at once. While the visit is under way, a
 * loading view stands in for the list and the button is disabled.
 */
import { useEffect, useRef, useState } from "react";
import { makeDirectChannel, makeGroupChannel } from "@/actions/channels/conversation_view";
import { getProfiles, getProfilesInTeam, searchProfiles } from "@/actions/people/users";
import { byNumber, inOnePage } from "@/components/custom_list/pages";
import { listProfiles, loadingText } from "@/components/custom_list/profile_sections";
import { SearchableList } from "@/components/custom_list/searchable_list";
import { useChoice } from "@/components/custom_list/use_choice";
import { usePages } from "@/components/custom_list/use_pages";
import { UserListRow } from "@/components/custom_list/user_list_row";
import { Loading } from "@/components/loading";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { NO_DIRECT_CHANNEL } from "@/components/opening_failures";
import type { SearchBarRef } from "@/components/search_bar/search_bar";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useVisit } from "@/components/use_visit";
import { getGroupDisplayNameFromUserIds } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { displayUsername } from "@/model/people/user_utils";
import { hasOwnKeyboard } from "@/platform/views/keyboard";
import { SelectedUsers } from "@/screens/more_direct_messages/selected_users";
import { getCurrentTeamId, getCurrentUserId, getUsers } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { createLiveText } from "@/utils/live_text";

/** The user is one of them. */
const MOST_OTHERS = General.MAX_USERS_IN_GM - 1;
/**
 * Counted like MOST_OTHERS, over the chosen people without the user.
 */
const WARN_COUNT = 5;

const START = { id: "mobile.more_dms.start", defaultMessage: "Start" };

/** People to start a conversation with: one, or several for a group. */
export function MoreDirectMessages() {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const { dismissModal, setButtons } = useScreen();
  const isForAll = useSelector((state) => getConfig(state).RestrictDirectMessage === "any");
  const teamId = useSelector(getCurrentTeamId);
  const userId = useSelector(getCurrentUserId);
  const { ids, add, remove } = useChoice(MOST_OTHERS);
  const { isUnderWay, visit } = useVisit();
  // The initialiser runs once, so the list and choose share one live text for the life of the
  // screen, and choose can empty the field from outside the list.
  const [text] = useState(() => createLiveText(""));
  const searchBar = useRef<SearchBarRef>(null);
  // Browsing loads by page number, while a search brings its results as a single page. Both follow
  // isForAll: either everyone, or only members of the current team. The two have to agree, or a
  // search would offer people that browsing leaves out.
  const pages = usePages(
    byNumber((page) => dispatch(isForAll ? getProfiles(page) : getProfilesInTeam(teamId, page))),
    (term) =>
      inOnePage(() => dispatch(searchProfiles(term.toLowerCase(), isForAll ? {} : { team_id: teamId }))),
  );

  // The number of people decides the kind of channel: ["a"] makes a direct one, ["a", "b"] a
  // group. Each kind brings its own display name and its own failure text. Users are read from the
  // store at the moment of the call, so the component need not render again whenever a profile
  // changes.
  const startWith = (people: readonly string[]) => {
    const state = getState();
    const users = getUsers(state);
    const [first = ""] = people;
    void visit(
      people.length > 1
        ? {
            displayName: getGroupDisplayNameFromUserIds(people, users, userId),
            find: makeGroupChannel([...people]),
            fallback: {
              id: "mobile.open_gm.error",
              defaultMessage:
                "We couldn't open a group message with those users. Please check your connection and try again.",
            },
          }
        : {
            displayName: displayUsername(users[first]),
            find: makeDirectChannel(first),
            fallback: NO_DIRECT_CHANNEL,
          },
    );
  };
  // The user's own id is never added here, so ids holds others only, which is what MOST_OTHERS
  // counts. After another person is added, the text is emptied, ready for the next name.
  const choose = (id: string) => {
    if (id === userId) {
      startWith([userId]);
    } else {
      add(id);
      text.set("");
      if (hasOwnKeyboard()) {
        searchBar.current?.focus();
      }
    }
  };

  // Being a plain boolean, it makes the effect below run again only when it flips: going from no
  // one to one person sets the button anew, going from one to two does not.
  const disabled = ids.size === 0 || isUnderWay;
  useEffect(
    () => setButtons({ right: { id: "start-conversation", title: START, disabled } }),
    [setButtons, disabled],
  );
  // The key "start-conversation" has to match the id given to setButtons, or a press on the button
  // finds no handler.
  useScreenEvents({
    barButtons: {
      "close-dms": () => void dismissModal(),
      "start-conversation": () => startWith([...ids]),
    },
  });
  // During a search with someone already chosen, the user's own row is left out, since a press on
  // it would start a conversation with themselves and pass over the choice. Without a term, or
  // with no one chosen, the items are listed as loaded.
  const isSearching = pages.term !== "";
  const people = isSearching && ids.size > 0 ? pages.items.filter(({ id }) => id !== userId) : pages.items;
  return isUnderWay ? (
    <Loading />
  ) : (
    <SearchableList
      {...listProfiles(people, pages.term)}
      text={text}
      searchBar={searchBar}
      renderItem={(row) => <UserListRow {...row} />}
      onRowPress={choose}
      selectedIds={ids}
      pages={pages}
      loadingText={loadingText}
    >
      <SelectedUsers ids={ids} warnCount={WARN_COUNT} maxCount={MOST_OTHERS} onRemove={remove} />
    </SearchableList>
  );
}
