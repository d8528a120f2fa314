/*
 * Lists the user's outside contacts page by page and opens a conversation with the one pressed.
 * Pages come from loadContacts through usePages, which gets no second loader for search terms
 * here. A press goes straight to visit, with no choice in between, and a loading view replaces the
 * list while that is under way.
 */
import { makeOutsideChannel } from "@/actions/channels/conversation_view";
import { getOutsideContacts } from "@/actions/people/contacts";
import type { LoadPage } from "@/components/custom_list/pages";
import { listProfiles, loadingText } from "@/components/custom_list/profile_sections";
import { SearchableList } from "@/components/custom_list/searchable_list";
import { usePages } from "@/components/custom_list/use_pages";
import { UserListRow } from "@/components/custom_list/user_list_row";
import { Loading } from "@/components/loading";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { NO_OUTSIDE_CHANNEL } from "@/components/opening_failures";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useVisit } from "@/components/use_visit";
import { displayUsername } from "@/model/people/user_utils";
import type { UserRecord } from "@/model/types/users";
import { getCurrentUserId } from "@/selectors/common";

/** Contacts outside the user's organisation. A tap opens the conversation with one. */
export function MoreOutsideMessages() {
  const dispatch = useDispatch();
  const { dismissModal } = useScreen();
  const userId = useSelector(getCurrentUserId);
  const { isUnderWay, visit } = useVisit();
  // Pages follow each other by key, not by number: the last_key of one answer asks for the next
  // page. An empty last_key becomes undefined, so that it is not taken for a further page. A
  // failure keeps the key it was called with, so a page that failed with "k3" is asked for with
  // "k3" again and none is skipped.
  const loadContacts: LoadPage<UserRecord, string> = async (lastKey) => {
    const { data } = await dispatch(getOutsideContacts(userId, lastKey));
    return data
      ? { items: data.records, next: data.last_key || undefined }
      : { items: [], next: lastKey, hasFailed: true };
  };
  const pages = usePages(loadContacts);
  useScreenEvents({ barButtons: { "close-oms": () => void dismissModal() } });
  // The name is taken from the contact that the row hands over, so the store need not hold that
  // user.
  const open = (id: string, contact: UserRecord) =>
    void visit({
      displayName: displayUsername(contact),
      find: makeOutsideChannel(id),
      fallback: NO_OUTSIDE_CHANNEL,
    });
  return isUnderWay ? (
    <Loading />
  ) : (
    <SearchableList
      {...listProfiles(pages.items, pages.term)}
      renderItem={(row) => <UserListRow {...row} />}
      onRowPress={open}
      pages={pages}
      loadingText={loadingText}
      noResultsText={{ id: "mobile.custom_list.no_contacts_found", defaultMessage: "No Contacts Found" }}
    />
  );
}
