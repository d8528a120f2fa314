import { getChatAccessRulesByIds } from "@/actions/people/chat_access_rules";
import { getMissingProfilesByIds, getProfilesInChannel } from "@/actions/people/users";
import { savePreferences } from "@/actions/session/preferences";
import { getTeamMembersByIds } from "@/actions/teams/team_members";
import {
  getDirectChannelName,
  getUserIdFromChannelName,
  isDirectChannel,
  isGroupChannel,
} from "@/model/channels/channel_utils";
import { Preferences } from "@/model/constants/preferences";
import type { ChannelRecord } from "@/model/types/channels";
import type { PreferenceRecord } from "@/model/types/preferences";
import { getAllChannels, getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { getVisibleGroupIds, getVisibleTeammate } from "@/selectors/preferences";
import { getAllOutsideChannels } from "@/selectors/sidebar_channels";
import { UserTypes } from "@/state/action_types/users";
import { batchActions } from "@/state/batch_actions";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** What shows again the closed conversations with news: for a direct one that is a mention, for a group any post. */
function findNews(state: StoreState, conversations: ChannelRecord[]): PreferenceRecord[] {
  const user_id = getCurrentUserId(state);
  const members = getMyChannelMemberships(state);
  const shown = new Set([...getVisibleTeammate(state), ...getVisibleGroupIds(state)]);
  return conversations.flatMap((channel) => {
    const { mention_count = 0, msg_count = 0 } = members[channel.id] ?? {};
    const isGroup = isGroupChannel(channel);
    const hasNews = mention_count > 0 || (isGroup && msg_count < channel.total_msg_count);
    const name = isGroup ? channel.id : getUserIdFromChannelName(user_id, channel.name);
    const category = isGroup
      ? Preferences.CATEGORY_GROUP_CHANNEL_SHOW
      : Preferences.CATEGORY_DIRECT_CHANNEL_SHOW;
    return hasNews && !shown.has(name) ? [{ user_id, category, name, value: "true" }] : [];
  });
}

/** Loads the people whom the sidebar of a team names. */
export function loadProfilesAndTeamMembersForDMSidebar(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const members = getMyChannelMemberships(getState());
    const conversations = Object.values(getAllChannels(getState())).filter(
      (channel) => members[channel.id] && (isDirectChannel(channel) || isGroupChannel(channel)),
    );
    const news = findNews(getState(), conversations);
    const userId = getCurrentUserId(getState());
    if (news.length > 0) {
      dispatch(savePreferences(userId, news));
    }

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

    const idsByName = new Map(conversations.map((channel) => [channel.name, channel.id]));
    const places = others.flatMap((otherId) => {
      const id = idsByName.get(getDirectChannelName(userId, otherId));
      return id ? [{ type: UserTypes.RECEIVED_PROFILE_IN_CHANNEL, data: { id, user_id: otherId } }] : [];
    });
    if (places.length > 0) {
      dispatch(batchActions(places));
    }
  };
}

/** Loads the names and the chat rules of the outside people among these conversations. */
export function loadOutsidePeople(channelIds: string[]): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const wanted = new Set(channelIds);
    const userIds = getAllOutsideChannels(state)
      .filter(({ id }) => wanted.has(id))
      .map(({ name }) => getUserIdFromChannelName(getCurrentUserId(state), name));
    if (userIds.length > 0) {
      dispatch(getMissingProfilesByIds(userIds));
    }
    dispatch(getChatAccessRulesByIds(userIds));
  };
}
