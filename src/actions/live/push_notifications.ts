import { goToChannel } from "@/actions/channels/channel_visits";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import type { AsyncOperation } from "@/actions/conventions";
import { createPost, type WrittenPost } from "@/actions/posts/posts";
import { getMyTeamMembers, getMyTeams } from "@/actions/teams/teams";
import { checkConnection } from "@/client/server_ping";
import { AppEventEmitter } from "@/model/app_event_emitter";
import type { ReportedError } from "@/model/types/errors";
import { getAllChannels, getCurrentTeamId, getTeamMemberships, getTeams } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";
import { takeStep } from "@/utils/steps";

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

/** Sends what was typed into a notification. If that fails, it waits in its thread to be sent again, as any message. */
export const createPostForNotificationReply =
  (post: WrittenPost): AsyncOperation =>
  async (dispatch, getState) => {
    if (!getState().offline.online) {
      // The phone has just woken, and may have a network again of which it hasn't told. Any answer proves it.
      await checkConnection(true);
    }
    return new Promise((resolve) => {
      const end = (error?: ReportedError) => resolve(error ? { error } : { data: true });
      void dispatch(createPost(post, [], end));
    });
  };
