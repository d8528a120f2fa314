import { recountAfter } from "@/actions/channels/late_counts";
import { bindClientFunc, callServer } from "@/actions/conventions";
import { loadRolesOf } from "@/actions/session/roles";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import { getChannelsIdForTeam } from "@/selectors/channels";
import { getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { ChannelTypes } from "@/state/action_types/channels";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

const { RECEIVED_CHANNEL, RECEIVED_CHANNELS, RECEIVED_MY_CHANNEL_MEMBERS } = ChannelTypes;
const { CHANNELS_CHUNK_SIZE } = General;

/** The channels of the team that the user is in, as far as is known. */
function getMyChannelIds(state: StoreState, teamId: string): string[] {
  const members = getMyChannelMemberships(state);
  return getChannelsIdForTeam(state, teamId).filter((id) => members[id]);
}

/**
 * These are all the memberships that the user has in the team: those that were held when the server was asked, and are
 * not among them, have ended.
 */
function replaceMyMembers(asked: StoreState, teamId: string, members: ChannelMemberRecord[]): ActionRecord {
  return {
    type: RECEIVED_MY_CHANNEL_MEMBERS,
    data: members,
    remove: getMyChannelIds(asked, teamId),
    currentUserId: getCurrentUserId(asked),
  };
}

/** A channel that is missing among the user's may be archived, and must then not be offered to join. */
function reloadMissingChannels(teamId: string, received: ChannelRecord[]): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const { channels } = state.entities.channels;
    const receivedIds = new Set(received.map(({ id }) => id));
    const missing = getMyChannelIds(state, teamId).filter(
      (id) => !receivedIds.has(id) && channels[id]?.delete_at === 0,
    );
    for (const id of missing) {
      const records = (data: ChannelRecord) => [{ type: RECEIVED_CHANNEL, data }];
      dispatch(callServer({ call: () => Vadivi4.getChannel(id), records }));
    }
  };
}

export const fetchMyChannelsAndMembers = (teamId: string) =>
  recountAfter(
    callServer({
      call: async (dispatch) => {
        const [channels, members] = await Promise.all([
          Vadivi4.getMyChannels(teamId),
          Vadivi4.getMyChannelMembers(teamId),
        ]);
        dispatch(loadRolesOf(members));
        dispatch(reloadMissingChannels(teamId, channels));
        return { channels, members };
      },
      family: "CHANNELS",
      records: ({ channels, members }, _getState, asked) => [
        { type: RECEIVED_CHANNELS, teamId, data: channels },
        replaceMyMembers(asked, teamId, members),
      ],
    }),
    ({ members }) => members,
  );

export const getMyChannelMembers = (teamId: string) =>
  recountAfter(
    callServer({
      call: async (dispatch) => {
        const members = await Vadivi4.getMyChannelMembers(teamId);
        dispatch(loadRolesOf(members));
        return members;
      },
      records: (members, _getState, asked) => [replaceMyMembers(asked, teamId, members)],
    }),
    (members) => members,
  );

export const getChannel = bindClientFunc(Vadivi4.getChannel, {
  failureOf: "CHANNELS",
  received: RECEIVED_CHANNEL,
});

export const getChannelByNameAndTeamName = bindClientFunc(Vadivi4.getChannelByNameAndTeamName, {
  failureOf: "CHANNELS",
  received: RECEIVED_CHANNEL,
});

/** Asks for some channels of a team and keeps those that the server names. */
export const findInTeam =
  <Rest extends unknown[]>(ask: (teamId: string, ...rest: Rest) => Promise<ChannelRecord[]>) =>
  (teamId: string, ...rest: Rest) =>
    callServer({
      call: () => ask(teamId, ...rest),
      family: "GET_CHANNELS",
      records: (data) => [{ type: RECEIVED_CHANNELS, teamId, data }],
    });

export const getChannels = findInTeam((teamId, page?: number, perPage: number = CHANNELS_CHUNK_SIZE) =>
  Vadivi4.getChannels(teamId, page, perPage),
);
export const searchChannels = findInTeam(Vadivi4.searchChannels);
export const autocompleteChannelsForSearch = findInTeam(Vadivi4.autocompleteChannelsForSearch);

/** What this finds is for the caller alone. */
export const searchChannelsTemp = bindClientFunc(Vadivi4.searchChannels, { family: "GET_CHANNELS" });
