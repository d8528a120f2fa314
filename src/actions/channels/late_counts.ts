import type { AsyncOperation } from "@/actions/conventions";
import { isChannelMuted } from "@/model/channels/channel_utils";
import type { ChannelRecord } from "@/model/types/channels";
import type { TeamUnreadRecord } from "@/model/types/teams";
import { getAllChannels, getMyChannelMemberships, getTeamMemberships } from "@/selectors/common";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";

type Change = [channelId: string, count: Operation];

/** What happens to the counts while others are on their way. */
interface Meanwhile {
  posts: Change[];
  /** By channel. A post that comes later takes it back. */
  readings: Map<string, Operation>;
}

/** One for each load of channels that is under way. */
const openLoads = new Set<Meanwhile>();

/** What the server is just being told, which a load that begins now can overtake. */
const untoldReadings: Meanwhile["readings"] = new Map();

/** Counts a post that the server has just announced. */
export function countNow(channelId: string, count: Operation): Operation {
  return (dispatch) => {
    untoldReadings.delete(channelId);
    for (const { posts, readings } of openLoads) {
      posts.push([channelId, count]);
      readings.delete(channelId);
    }
    dispatch(count);
  };
}

/** The user has read all of a channel, which a load may not know yet. */
export function rememberReading(channelId: string, reading: Operation): void {
  for (const { readings } of openLoads) {
    readings.set(channelId, reading);
  }
}

/** The same for the loads that begin while the server is being told. */
export function rememberUntoldReading(
  channelId: string,
  reading: Operation,
  telling: Promise<unknown>,
): void {
  untoldReadings.set(channelId, reading);
  void telling.then(() => {
    if (untoldReadings.get(channelId) === reading) {
      untoldReadings.delete(channelId);
    }
  });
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
    for (const member of Object.values(getMyChannelMemberships(state))) {
      const channel = channels[member.channel_id];
      if (channel?.team_id === teamId && channel.delete_at === 0) {
        sum.msg_count += isChannelMuted(member) ? 0 : channel.total_msg_count - member.msg_count;
        sum.mention_count += member.mention_count;
      }
    }
    dispatch({ type: TeamTypes.RECEIVED_MY_TEAM_UNREADS, data: [sum] });
  };
}

/** The counts that are loaded may be older than what has come and been read meanwhile, which then counts anew. */
export function recountAfter<Data>(
  load: AsyncOperation<Data>,
  getChannels: (data: Data) => ChannelRecord[],
): AsyncOperation<Data> {
  return async (dispatch) => {
    const meanwhile: Meanwhile = { posts: [], readings: new Map(untoldReadings) };
    openLoads.add(meanwhile);
    const result = await dispatch(load);
    openLoads.delete(meanwhile);
    const loaded = result.data ? getChannels(result.data) : [];
    const ids = new Set(loaded.map(({ id }) => id));
    for (const [channelId, change] of [...meanwhile.posts, ...meanwhile.readings]) {
      if (ids.has(channelId)) {
        dispatch(change);
      }
    }
    // They have had their share of the changes before, and that of a channel that the user has left.
    for (const teamId of new Set(loaded.map(({ team_id }) => team_id))) {
      dispatch(addUpTeam(teamId));
    }
    return result;
  };
}
