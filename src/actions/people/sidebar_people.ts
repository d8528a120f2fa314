/*
 * Prepares what the sidebar needs to know of the people in its conversations. One operation shows
 * closed conversations with news again through preferences, then loads missing group profiles and
 * team members, and records who belongs to which direct channel. The other loads profiles and chat
 * rules of outside people, and remembers its latest question in a module variable, so that the
 * same question isn't repeated while a connection lasts.
 */
import { getChatAccessRulesByIds } from "@/actions/people/chat_access_rules";
import { getMissingProfilesByIds } from "@/actions/people/missing_people";
import { getProfilesInChannel } from "@/actions/people/users";
import { savePreferences } from "@/actions/session/preferences";
import { getTeamMembersByIds } from "@/actions/teams/team_members";
import {
  getDirectChannelName,
  getUserIdFromChannelName,
  isDirectChannel,
  isGroupChannel,
} from "@/model/channels/channel_utils";
import { Preferences } from "@/model/constants/preferences";
import type { PreferenceRecord } from "@/model/types/preferences";
import { getAllChannels, getCurrentUserId } from "@/selectors/common";
import { getLiveConnection } from "@/selectors/general";
import { getVisibleGroupIds, getVisibleTeammate } from "@/selectors/preferences";
import { getAllOutsideChannels, getConversationsWithNews } from "@/selectors/sidebar_channels";
import { UserTypes } from "@/state/action_types/users";
import { batchActions } from "@/state/batch_actions";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** What shows the closed conversations with news again. */
function findNews(state: StoreState): PreferenceRecord[] {
  const user_id = getCurrentUserId(state);
  const shown = new Set([...getVisibleTeammate(state), ...getVisibleGroupIds(state)]);
  return getConversationsWithNews(state).flatMap((channel) => {
    const isGroup = isGroupChannel(channel);
    // A group is shown under its channel id, a direct conversation under the other person's id.
    // The set above mixes both kinds, so one lookup serves either.
    const name = isGroup ? channel.id : getUserIdFromChannelName(user_id, channel.name);
    const category = isGroup
      ? Preferences.CATEGORY_GROUP_CHANNEL_SHOW
      : Preferences.CATEGORY_DIRECT_CHANNEL_SHOW;
    // Conversations already shown give no record, so the list is empty when nothing has to be
    // reopened, and nothing is saved.
    return shown.has(name) ? [] : [{ user_id, category, name, value: "true" }];
  });
}

/** Loads the people whom the sidebar of a team names. */
export function loadProfilesAndTeamMembersForDMSidebar(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const news = findNews(getState());
    const userId = getCurrentUserId(getState());
    if (news.length > 0) {
      dispatch(savePreferences(userId, news));
    }

    // The state is read anew after the save, so that people and groups which it has just made
    // visible are loaded in this same run. The earlier state would lack them.
    const state = getState();
    const { profilesInChannel } = state.entities.users;
    for (const id of getVisibleGroupIds(state)) {
      if (!profilesInChannel[id]) {
        dispatch(getProfilesInChannel(id, 0));
      }
    }
    const others = getVisibleTeammate(state);
    const known = state.entities.teams.membersInTeam[teamId] ?? {};
    const unknown = others.filter((id) => !known[id]);
    if (unknown.length > 0) {
      dispatch(getTeamMembersByIds(teamId, unknown));
    }

    // Direct channels are found by name, which is built from both user ids. The map spares a
    // search through all channels for each person. Somebody without a loaded channel yields no
    // action.
    const directs = Object.values(getAllChannels(state)).filter(isDirectChannel);
    const idsByName = new Map(directs.map(({ name, id }) => [name, id]));
    const places = others.flatMap((otherId) => {
      const id = idsByName.get(getDirectChannelName(userId, otherId));
      return id ? [{ type: UserTypes.RECEIVED_PROFILE_IN_CHANNEL, data: { id, user_id: otherId } }] : [];
    });
    if (places.length > 0) {
      dispatch(batchActions(places));
    }
  };
}

/** The latest question about chat rules. While its connection lives, that brings whatever changes about them. */
let askedRules = "";

/** Loads the names and the chat rules of the outside people among these conversations. */
export function loadOutsidePeople(channelIds: string[]): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const wanted = new Set(channelIds);
    const userIds = getAllOutsideChannels(state)
      .filter(({ id }) => wanted.has(id))
      .map(({ name }) => getUserIdFromChannelName(getCurrentUserId(state), name));
    // Comes before the check for a repeated question, so missing profiles are looked for even when
    // the rules aren't asked for again.
    dispatch(getMissingProfilesByIds(userIds));
    const connection = getLiveConnection(state);
    // Connection 3 with people a and b gives "3,a,b". Another connection or another list of people
    // makes another question. Without a live connection the check below never holds, and the rules
    // are asked for each time.
    const question = [connection, ...userIds].join();
    if (connection && question === askedRules) {
      return;
    }
    // Set before waiting, so that an equal call made meanwhile returns early.
    askedRules = question;
    const { error } = await dispatch(getChatAccessRulesByIds(userIds));
    if (error) {
      // Forgetting the question lets the next call try again.
      askedRules = "";
    }
  };
}
