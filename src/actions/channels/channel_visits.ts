import { joinChannel } from "@/actions/channels/channel_members";
import { handleSelectChannel, setChannelLoading } from "@/actions/channels/channel_view";
import { fetchMyChannelsAndMembers, getChannelByNameAndTeamName } from "@/actions/channels/channels";
import type { AsyncOperation } from "@/actions/conventions";
import { selectTeam } from "@/actions/teams/teams";
import { AppEventEmitter } from "@/model/app_event_emitter";
import type { ChannelRecord } from "@/model/types/channels";
import { getChannel, getMyChannelMember } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { getCurrentTeam } from "@/selectors/teams";
import type { Operation } from "@/state/types/actions";
import { takeStep } from "@/utils/steps";

/** Takes the user to a channel of any team, with nothing over it, to read and write there. */
export function goToChannel(
  { id, team_id: teamId }: Pick<ChannelRecord, "id"> & Partial<ChannelRecord>,
  fromPushNotification = false,
): Operation {
  return (dispatch, getState) => {
    takeStep();
    // Conversations belong to no team.
    if (teamId && teamId !== getCurrentTeamId(getState())) {
      dispatch(selectTeam({ id: teamId }));
    }
    if (id !== getCurrentChannelId(getState()) || fromPushNotification) {
      dispatch(handleSelectChannel(id, fromPushNotification));
    }
    AppEventEmitter.emit("close_channel_drawer");
    AppEventEmitter.emit("channel_visited", id);
  };
}

/**
 * Takes the user to a channel that has yet to be found, joined or created. Whoever has done something else by then
 * stays there, and the channel waits in the list.
 */
export function visitChannel(
  find: AsyncOperation<ChannelRecord>,
  coversPresent = false,
  way = takeStep(),
): AsyncOperation<ChannelRecord> {
  return async (dispatch) => {
    if (coversPresent) {
      dispatch(setChannelLoading());
      way.addEventListener("abort", () => dispatch(setChannelLoading(false)));
    }
    const found = await dispatch(find);
    if (found.data && !way.aborted) {
      dispatch(goToChannel(found.data));
    } else if (coversPresent && !way.aborted) {
      dispatch(setChannelLoading(false));
    }
    return found;
  };
}

/** Joins a channel, unless the user is in it. Takes its id or, from a link, its name in the current team. */
export function enterChannel(channelId = "", channelName = ""): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    const state = getState();
    const channel = getMyChannelMember(state, channelId) && getChannel(state, channelId);
    if (channel) {
      return { data: channel };
    }
    const { data, error } = await dispatch(
      joinChannel(getCurrentUserId(state), getCurrentTeamId(state), channelId, channelName),
    );
    return data ? { data: data.channel } : { error };
  };
}

/** Joins a channel of any team, unless the user is in it. */
export function enterChannelAnywhere({ id, team_id }: ChannelRecord): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    // Of a team that hasn't been open yet the user's channels are unknown.
    if (!getMyChannelMember(getState(), id)) {
      await dispatch(fetchMyChannelsAndMembers(team_id || getCurrentTeamId(getState())));
    }
    return dispatch(enterChannel(id));
  };
}

/** In a link, other things may follow a name. */
const readName = (text: string) => text.split(/[/?#]/, 1).join();

/** The channel that a link names, once the user is in it. */
export function enterChannelByName(channelName: string, teamName: string): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    const wantedTeamName = readName(teamName) || (getCurrentTeam(getState())?.name ?? "");
    const found = await dispatch(getChannelByNameAndTeamName(wantedTeamName, readName(channelName)));
    return found.data ? dispatch(enterChannelAnywhere(found.data)) : found;
  };
}
