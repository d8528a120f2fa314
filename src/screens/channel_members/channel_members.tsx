/*
 * Lists the members of the channel that was current at opening, by page or by search term, and
 * lets those who may manage them remove the chosen ones. The pager brings the people, while the
 * store's set of ids tells who still belongs; both the rows and the choice are kept within that
 * set. Everybody else gets the same list with nothing to select.
 */
import { useEffect, useState } from "react";
import { handleRemoveChannelMembers } from "@/actions/channels/channel_members";
import { getProfilesInChannel, searchProfiles } from "@/actions/people/users";
import { useMembersChange } from "@/components/channel_members/use_members_change";
import { byNumber, inOnePage } from "@/components/custom_list/pages";
import { listProfiles, loadingText } from "@/components/custom_list/profile_sections";
import { SearchableList } from "@/components/custom_list/searchable_list";
import { usePages } from "@/components/custom_list/use_pages";
import { UserListRow } from "@/components/custom_list/user_list_row";
import { Loading } from "@/components/loading";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { canManageChannelMembers, getCurrentChannel } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentUserId } from "@/selectors/common";
import { getUserIdsInChannels } from "@/selectors/users";

/** The people in the current channel, whom those who may can take out of it. */
export function ChannelMembers() {
  const dispatch = useDispatch();
  // Only the first render's value is kept, so paging, searching and removing go on aiming at one
  // channel.
  const [channelId] = useState(useSelector(getCurrentChannelId));
  const userId = useSelector(getCurrentUserId);
  const memberIds = useSelector((state) => getUserIdsInChannels(state)[channelId]);
  // A channel bound to groups allows no removal here, even to those who otherwise have the
  // permission.
  const canManage = useSelector(
    (state) => canManageChannelMembers(state) && !getCurrentChannel(state)?.group_constrained,
  );
  const pages = usePages(
    byNumber((page) => dispatch(getProfilesInChannel(channelId, page))),
    (term) => inOnePage(() => dispatch(searchProfiles(term, { in_channel_id: channelId }))),
  );
  const { choice, isChanging } = useMembersChange({
    channelId,
    buttonId: "remove-members",
    buttonTitle: { id: "channel_members_modal.remove", defaultMessage: "Remove" },
    isAllowed: canManage,
    title: { id: "mobile.routes.channel_members.action", defaultMessage: "Remove Members" },
    nobodyChosen: {
      id: "mobile.routes.channel_members.action_message",
      defaultMessage: "You must select at least one member to remove from the channel.",
    },
    question: {
      id: "mobile.routes.channel_members.action_message_confirm",
      defaultMessage: "Are you sure you want to remove the selected members from the channel?",
    },
    change: handleRemoveChannelMembers,
  });
  // Somebody chosen may leave the channel before the button is pressed. The row would vanish while
  // the id stayed in the choice and went along with the removal. With 3 and 7 chosen and memberIds
  // holding 3 and 5, only 7 is dropped.
  useEffect(() => {
    const missing = [...choice.ids].filter((id) => !memberIds?.has(id));
    if (missing.length > 0) {
      choice.remove(...missing);
    }
  }, [memberIds]);
  // Some may have gone since their page came.
  const members = pages.items.filter(({ id }) => memberIds?.has(id));
  // The user's own row is passed as not enabled, since leaving has its own row on the info screen.
  // Without canManage the list gets neither a press handler nor selected ids.
  return isChanging ? (
    <Loading />
  ) : (
    <SearchableList
      {...listProfiles(members, pages.term)}
      renderItem={(row) => <UserListRow {...row} enabled={row.id !== userId} />}
      onRowPress={canManage ? choice.toggle : undefined}
      selectedIds={canManage ? choice.ids : undefined}
      pages={pages}
      loadingText={loadingText}
    />
  );
}
