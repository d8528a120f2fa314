/*
 * Lets the user pick people and add them to the channel that was current when the screen opened.
 * Without a search term the rows come straight from a store selector, with one they come from the
 * pager's results, cut down to those who are still outside the channel. Taps on rows change the
 * choice that useMembersChange keeps, and that hook is also given the action that does the adding.
 */
import { useEffect, useState } from "react";
import { handleAddChannelMembers } from "@/actions/channels/channel_members";
import { getProfilesNotInChannel, searchProfiles } from "@/actions/people/users";
import { getTeamStats } from "@/actions/teams/teams";
import { useMembersChange } from "@/components/channel_members/use_members_change";
import { byNumber, inOnePage } from "@/components/custom_list/pages";
import { listProfiles, loadingText } from "@/components/custom_list/profile_sections";
import { SearchableList } from "@/components/custom_list/searchable_list";
import { usePages } from "@/components/custom_list/use_pages";
import { UserListRow } from "@/components/custom_list/user_list_row";
import { Loading } from "@/components/loading";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { getCurrentChannel } from "@/selectors/channels";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { getUserIdsNotInChannels, makeGetProfilesNotInChannel } from "@/selectors/users";

/** The people of the team who are not in the current channel yet, to be added to it. */
export function ChannelAddMembers() {
  const dispatch = useDispatch();
  // useState keeps only the value of the first render, so the list, the search and the adding all
  // stay with this channel even if another one becomes current meanwhile.
  const [channel] = useState(useSelector(getCurrentChannel));
  const channelId = channel?.id ?? "";
  const isGroupConstrained = channel?.group_constrained ?? false;
  const teamId = useSelector(getCurrentTeamId);
  const userId = useSelector(getCurrentUserId);
  // React calls the factory itself, once, as a lazy initializer, so the screen holds on to one
  // selector of its own instead of making a new one with each render.
  const [getProfiles] = useState(makeGetProfilesNotInChannel);
  const profiles = useSelector((state) => getProfiles(state, channelId, true));
  const otherIds = useSelector((state) => getUserIdsNotInChannels(state)[channelId]);
  const pages = usePages(
    byNumber((page) => dispatch(getProfilesNotInChannel(teamId, channelId, isGroupConstrained, page))),
    (term) =>
      inOnePage(() =>
        dispatch(
          searchProfiles(term, {
            not_in_channel_id: channelId,
            team_id: teamId,
            group_constrained: isGroupConstrained,
          }),
        ),
      ),
  );
  useEffect(() => {
    void dispatch(getTeamStats(teamId));
  }, [dispatch, teamId]);
  const title = { id: "channel_header.addMembers", defaultMessage: "Add Members" };
  const { choice, isChanging } = useMembersChange({
    channelId,
    buttonId: "add-members",
    buttonTitle: { id: "integrations.add", defaultMessage: "Add" },
    isAllowed: true,
    title,
    nobodyChosen: {
      id: "mobile.channel_members.add_members_alert",
      defaultMessage: "You must select at least one member to add to the channel.",
    },
    change: handleAddChannelMembers,
  });
  // The server's answer can include the user or somebody who has joined since. With results a, b
  // and c, the user being a and otherIds holding only b, just b is left. Nobody passes as long as
  // the store has no set for this channel.
  const found = pages.items.filter(({ id }) => id !== userId && otherIds?.has(id));
  return isChanging ? (
    <Loading />
  ) : (
    <SearchableList
      {...listProfiles(pages.term === "" ? profiles : found, pages.term)}
      renderItem={(row) => <UserListRow {...row} />}
      onRowPress={choice.toggle}
      selectedIds={choice.ids}
      pages={pages}
      loadingText={loadingText}
    />
  );
}
