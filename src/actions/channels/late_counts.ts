import { type AsyncOperation, callServer } from "@/actions/conventions";
import { withRetries } from "@/actions/live/with_retries";
import { loadRolesOf } from "@/actions/session/roles";
import { getMyTeamUnreads } from "@/actions/teams/teams";
import { Vadivi4 } from "@/client/vadivi4";
import { countUnread, isChannelMuted } from "@/model/channels/channel_utils";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { TeamUnreadRecord } from "@/model/types/teams";
import {
  getAllChannels,
  getCurrentTeamId,
  getMyChannelMemberships,
  getTeamMemberships,
} from "@/selectors/common";
import { ChannelTypes } from "@/state/action_types/channels";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";
import { getValues } from "@/utils/large_record";

export interface ChannelWithMember {
  channel: ChannelRecord;
  member: ChannelMemberRecord;
}

/** One set for each load of memberships that is under way: the ids of channels whose counts have changed since it began. */
const openLoads = new Set<Set<string>>();

/** For so long after a load, events may arrive that it has already counted. */
const LATEST_EVENT_MS = 5000;
let lastLoadAt = 0;

export const mayEventBeLate = (): boolean => Date.now() - lastLoadAt < LATEST_EVENT_MS;

/** Has the channel's counts loaded again as soon as the loads that are under way are done: they may hold the old ones. */
export function askAgainAfterLoads(channelId: string): void {
  for (const uncertain of openLoads) {
    uncertain.add(channelId);
  }
}

/** Sets the counts of a team to what those of its channels add up to. */
export function addUpTeam(teamId: string): Operation {
  return (dispatch, getState) => {
    const state = getState();
    if (!getTeamMemberships(state)[teamId]) {
      return;
    }
    const channels = getAllChannels(state);
    const sum: TeamUnreadRecord = { team_id: teamId, msg_count: 0, mention_count: 0 };
    for (const member of getValues(getMyChannelMemberships(state))) {
      const channel = channels[member.channel_id];
      if (channel?.team_id === teamId && channel.delete_at === 0) {
        sum.msg_count += isChannelMuted(member) ? 0 : countUnread(channel, member);
        sum.mention_count += member.mention_count;
      }
    }
    dispatch({ type: TeamTypes.RECEIVED_MY_TEAM_UNREADS, data: [sum] });
  };
}

/**
 * To be called when a channel of the team, or the user's part in it, has changed. Of other teams not all channels are
 * held, so the server adds theirs up.
 */
export function recountTeam(teamId: string | undefined): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    if (teamId === getCurrentTeamId(getState())) {
      dispatch(addUpTeam(teamId));
    } else if (teamId !== "") {
      await dispatch(withRetries(getMyTeamUnreads()));
      lastLoadAt = Date.now();
      dispatch(addUpTeam(getCurrentTeamId(getState())));
    }
  };
}

/** By which requests the server is hearing of what has been read. */
const tellings = new Set<{ ids: readonly string[]; request: AbortController }>();

/** To be called when something comes that nobody sees: a server that hears late of the reading would take it for read, too. */
export function holdBackReading(channelId: string): void {
  for (const { ids, request } of tellings) {
    if (ids.includes(channelId)) {
      request.abort();
    }
  }
}

/** Tells the server that the user has read these channels to their end. What it doesn't hear is told with a later load. */
export function tellReading(channelId: string, prevChannelId = ""): AsyncOperation<unknown> {
  return async (dispatch, getState) => {
    const ids = [channelId, prevChannelId];
    const told = getMyChannelMemberships(getState());
    const telling = { ids, request: new AbortController() };
    const { signal } = telling.request;
    tellings.add(telling);
    const result = await dispatch(
      callServer({ call: () => Vadivi4.viewMyChannel(channelId, prevChannelId, signal), isSilent: true }),
    );
    tellings.delete(telling);
    const members = getMyChannelMemberships(getState());
    const isTold = (id: string) =>
      members[id]?.is_untold === true && members[id].read_count === told[id]?.read_count;
    if (result.error) {
      dispatch({ type: ChannelTypes.READING_UNTOLD, data: ids });
    } else if (ids.some(isTold)) {
      dispatch({ type: ChannelTypes.READING_TOLD, data: ids.filter(isTold) });
    }
    return result;
  };
}

/**
 * Tells the server again what the user has read here if the membership that it sent doesn't know. Not if there is more to
 * read by now: the server would take that for read, too.
 */
function tellAgain({ channel_id, msg_count }: ChannelMemberRecord): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const channel = getAllChannels(state)[channel_id];
    const read = getMyChannelMemberships(state)[channel_id]?.read_count ?? 0;
    if (!channel || msg_count >= read || channel.total_msg_count > read) {
      return;
    }
    const { error } = await dispatch(tellReading(channel_id));
    if (!error) {
      void dispatch(recountTeam(channel.team_id));
    }
  };
}

/**
 * Runs a load of memberships. After it, adds up the counts of their teams, and loads the counts again that have changed
 * while it was under way.
 */
export function recountAfter<Data>(
  load: AsyncOperation<Data>,
  getMembers: (data: Data) => ChannelMemberRecord[],
): AsyncOperation<Data> {
  return async (dispatch, getState) => {
    const uncertain = new Set<string>();
    openLoads.add(uncertain);
    const result = await dispatch(load);
    openLoads.delete(uncertain);
    lastLoadAt = Date.now();
    const members = result.data ? getMembers(result.data) : [];
    dispatch(addUpTeam(getCurrentTeamId(getState())));
    for (const member of members) {
      const { channel_id } = member;
      dispatch<unknown>(
        uncertain.has(channel_id) ? withRetries(getChannelAndMyMember(channel_id)) : tellAgain(member),
      );
    }
    return result;
  };
}

export const getChannelAndMyMember = (channelId: string): AsyncOperation<ChannelWithMember> =>
  recountAfter(
    callServer({
      call: async (dispatch) => {
        const [channel, member] = await Promise.all([
          Vadivi4.getChannel(channelId),
          Vadivi4.getMyChannelMember(channelId),
        ]);
        dispatch(loadRolesOf([member]));
        return { channel, member };
      },
      failureOf: "CHANNELS",
      records: ({ channel, member }) => [
        { type: ChannelTypes.RECEIVED_CHANNEL, data: channel },
        { type: ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER, data: member },
      ],
    }),
    ({ member }) => [member],
  );
