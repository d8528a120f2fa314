import { goToChannel } from "@/actions/channels/channel_visits";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import type { AsyncOperation } from "@/actions/conventions";
import { receivedNewPost } from "@/actions/posts/post_records";
import { getMyTeamMembers, getMyTeams } from "@/actions/teams/teams";
import { Vadivi4 } from "@/client/vadivi4";
import { AppEventEmitter } from "@/model/app_event_emitter";
import type { PostRecord } from "@/model/types/posts";
import { getAllChannels, getCurrentTeamId, getTeamMemberships, getTeams } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";
import { takeStep } from "@/utils/steps";
import { toError } from "@/utils/to_error";

interface NotifiedPlace {
  data?: { channel_id?: string; team_id?: string };
}

/** Opens the channel of a notification, which may lie in a team or a channel that the user has joined elsewhere. */
export function loadFromPushNotification(
  { data = {} }: NotifiedPlace,
  isOpenedOutside = false,
): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const way = takeStep();
    const state = getState();
    const { channel_id: channelId = "" } = data;
    const teamId = data.team_id || getCurrentTeamId(state);
    const loads: Promise<unknown>[] = [];
    if (teamId && !(getTeams(state)[teamId] && getTeamMemberships(state)[teamId])) {
      loads.push(dispatch(getMyTeams()), dispatch(getMyTeamMembers()));
    }
    if (channelId && !getAllChannels(state)[channelId]) {
      loads.push(dispatch(fetchMyChannelsAndMembers(teamId)));
    }
    await Promise.all(loads);
    const isElsewhere = teamId !== "" && !getTeamMemberships(getState())[teamId];
    if (!way.aborted && !isElsewhere) {
      dispatch(goToChannel({ id: channelId, team_id: teamId }, isOpenedOutside));
      AppEventEmitter.emit("scroll-to-bottom", channelId);
    }
  };
}

/** Sends what was typed into a notification. It takes no way through the queue, as no screen may be there to show it. */
export function createPostForNotificationReply(post: Partial<PostRecord>): AsyncOperation<PostRecord> {
  return async (dispatch) => {
    const time = Date.now();
    const pending_post_id = post.pending_post_id || `${post.user_id}:${time}`;
    try {
      const data = await Vadivi4.createPost({ ...post, pending_post_id, update_at: time, create_at: 0 });
      dispatch(receivedNewPost(data));
      return { data };
    } catch (thrown) {
      return { error: toError(thrown) };
    }
  };
}
