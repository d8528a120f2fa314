/*
 * Keeps groups, their members and their links to teams and channels, each in a table under the
 * group id. Whether a whole list is received or one link is added or ended, the change goes
 * through changeLinks, which picks the group and the kind of link and lets a callback work out the
 * new list. Callbacks build new arrays and leave the held ones unchanged.
 */
import { combineReducers } from "redux";
import type { GroupChannelLink, GroupsState, GroupTeamLink } from "@/model/types/roles";
import { GroupTypes } from "@/state/action_types/groups";
import { createLastingReducer, NOTHING } from "@/state/reducers/create_reducer";
import { getOwn, withEntry } from "@/state/reducers/records";

type Syncables = GroupsState["syncables"];
type GroupLinks = Syncables[string];

/** Replaces the held link to the same team or channel; only the first link of a group starts a list. */
function link<Link>(links: Link[] | undefined, added: Link, getTargetId: (link: Link) => string): Link[] {
  // With a and b held, an added b takes the place of the old one, while an added c leaves a and b
  // as they are. The fallback applies to a missing list only, so an empty list stays empty.
  return links?.map((held) => (getTargetId(held) === getTargetId(added) ? added : held)) ?? [added];
}

function unlink<Link>(
  links: Link[] | undefined,
  targetId: string,
  getTargetId: (link: Link) => string,
): Link[] | undefined {
  // Without a match the index is -1, which no link has, so all of them stay. A missing list stays
  // undefined, which tells changeLinks to do nothing.
  const removed = links?.findIndex((held) => getTargetId(held) === targetId);
  return links?.filter((_link, index) => index !== removed);
}

const getTeamId = (teamLink: GroupTeamLink) => teamLink.team_id;
const getChannelId = (channelLink: GroupChannelLink) => channelLink.channel_id;

function changeLinks<Kind extends keyof GroupLinks>(
  state: Syncables,
  groupId: string,
  kind: Kind,
  change: (links: GroupLinks[Kind]) => GroupLinks[Kind],
): Syncables {
  // The group or this kind of link may be unknown, and then the callback gets undefined.
  const held = getOwn(state, groupId);
  const links = change(held?.[kind]);
  // Spreading the held links keeps the other kind: new teams do not touch the channels. If the
  // callback returns nothing, the same state goes back and no entry is made for the group.
  return links ? withEntry(state, groupId, { ...held, [kind]: links }) : state;
}

const syncables = createLastingReducer<Syncables>(NOTHING, {
  [GroupTypes.RECEIVED_GROUP_TEAMS]: (state, { group_id, data }) =>
    changeLinks(state, group_id, "teams", () => data),
  [GroupTypes.RECEIVED_GROUP_CHANNELS]: (state, { group_id, data }) =>
    changeLinks(state, group_id, "channels", () => data),
  [GroupTypes.LINKED_GROUP_TEAM]: (state, { data }) =>
    changeLinks(state, data.group_id, "teams", (teams) => link(teams, data, getTeamId)),
  [GroupTypes.LINKED_GROUP_CHANNEL]: (state, { data }) =>
    changeLinks(state, data.group_id, "channels", (channels) => link(channels, data, getChannelId)),
  [GroupTypes.UNLINKED_GROUP_TEAM]: (state, { data }) =>
    changeLinks(state, data.group_id, "teams", (teams) => unlink(teams, data.syncable_id, getTeamId)),
  [GroupTypes.UNLINKED_GROUP_CHANNEL]: (state, { data }) =>
    changeLinks(state, data.group_id, "channels", (channels) =>
      unlink(channels, data.syncable_id, getChannelId),
    ),
});

/**
 * The received members replace those held for the group, together with the total.
 */
const members = createLastingReducer<GroupsState["members"]>(NOTHING, {
  [GroupTypes.RECEIVED_GROUP_MEMBERS]: (state, { group_id, data }) =>
    withEntry(state, group_id, { members: data.members, totalMemberCount: data.total_member_count }),
});

const groups = createLastingReducer<GroupsState["groups"]>(NOTHING, {
  // An answer without a group changes nothing.
  [GroupTypes.RECEIVED_GROUP]: (state, { data }) => (data ? withEntry(state, data.id, data) : state),
});

export const groupsReducer = combineReducers({ groups, syncables, members });
