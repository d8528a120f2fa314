/*
 * Loads what the user has in a team, or one channel with the user's membership, and turns the
 * answers into records for the store. In each operation `call` awaits the client, sets off the
 * loading of the members' roles and returns the answers, from which `records` builds what is
 * stored. Both loads of a whole team share one helper that also names the memberships to drop,
 * while the load of a single channel drops none.
 */
import { callServer } from "@/actions/conventions";
import { loadRolesOfMembers } from "@/actions/roles";
import { Vadivi4 } from "@/client/vadivi4";
import { getCurrentUserId } from "@/selectors/common";
import { ChannelTypes } from "@/state/action_types/channels";
import type { ActionRecord } from "@/state/types/actions";
import type { ChannelMemberRecord } from "@/state/types/channels";
import type { StoreState } from "@/state/types/store";

const { RECEIVED_CHANNEL, RECEIVED_CHANNELS, RECEIVED_MY_CHANNEL_MEMBER, RECEIVED_MY_CHANNEL_MEMBERS } =
  ChannelTypes;

/** These are all the memberships that the user has in the team: held ones that are not among them have ended. */
function replaceMyMembers(state: StoreState, teamId: string, members: ChannelMemberRecord[]): ActionRecord {
  // The store holds the channels of all teams together, so without the filter on `team_id` a load
  // of one team would end memberships in the others. The list names channels that are in `members`
  // too: with A and B held and only A answered, `remove` is [A, B] and `data` has A, so `data`
  // must win for A to stay.
  const held = Object.values(state.entities.channels.channels);
  return {
    type: RECEIVED_MY_CHANNEL_MEMBERS,
    data: members,
    remove: held.filter((channel) => channel.team_id === teamId).map((channel) => channel.id),
    currentUserId: getCurrentUserId(state),
  };
}

export const fetchMyChannelsAndMembers = (teamId: string) =>
  callServer({
    call: async (dispatch) => {
      // Both requests run at the same time. If either fails, `call` fails as a whole, and no roles
      // are asked for.
      const [channels, members] = await Promise.all([
        Vadivi4.getMyChannels(teamId),
        Vadivi4.getMyChannelMembers(teamId),
      ]);
      // Not awaited, so the channels don't wait for the roles.
      dispatch(loadRolesOfMembers(members));
      return { channels, members };
    },
    family: "CHANNELS",
    // The state is read before these records are applied, so a channel that first comes with this
    // answer is not in `remove`.
    records: ({ channels, members }, getState) => [
      { type: RECEIVED_CHANNELS, teamId, data: channels },
      replaceMyMembers(getState(), teamId, members),
    ],
  });

export const getMyChannelMembers = (teamId: string) =>
  callServer({
    call: async (dispatch) => {
      const members = await Vadivi4.getMyChannelMembers(teamId);
      dispatch(loadRolesOfMembers(members));
      return members;
    },
    records: (members, getState) => [replaceMyMembers(getState(), teamId, members)],
  });

export const getChannelAndMyMember = (channelId: string) =>
  callServer({
    call: async (dispatch) => {
      const [channel, member] = await Promise.all([
        Vadivi4.getChannel(channelId),
        Vadivi4.getMyChannelMember(channelId),
      ]);
      // The role loader takes a list, hence the array around the one member.
      dispatch(loadRolesOfMembers([member]));
      return { channel, member };
    },
    failureOf: "CHANNELS",
    records: ({ channel, member }) => [
      { type: RECEIVED_CHANNEL, data: channel },
      { type: RECEIVED_MY_CHANNEL_MEMBER, data: member },
    ],
  });
