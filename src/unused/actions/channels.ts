// Operations of the server's that no screen offers yet.

import { channelUpdate } from "@/actions/channels/channel_changes";
import { findInTeam } from "@/actions/channels/channels";
import { markChannelAsViewed } from "@/actions/channels/read_marks";
import { type AsyncOperation, bindClientFunc, callServer, confirm } from "@/actions/conventions";
import { savePreferences } from "@/actions/session/preferences";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import type { ChannelNotifyProps } from "@/model/types/channels";
import { getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { getInt } from "@/selectors/preferences";
import { ChannelTypes } from "@/state/action_types/channels";
import type { Operation } from "@/state/types/actions";

/**
 * This and the conversion below share their options, so a changed channel is handled alike
 * whichever of the two changed it.
 */
export const updateChannel = bindClientFunc(Vadivi4.updateChannel, channelUpdate);
export const convertChannelToPrivate = bindClientFunc(Vadivi4.convertChannelToPrivate, channelUpdate);

export const updateChannelScheme = bindClientFunc(
  async (channelId: string, schemeId: string) => {
    // The server's answer is not used. The arguments are returned in its place and become the data
    // of the record; if the request fails, this function throws before it returns them.
    await Vadivi4.updateChannelScheme(channelId, schemeId);
    return { channelId, schemeId };
  },
  { received: ChannelTypes.UPDATED_CHANNEL_SCHEME },
);

/** Only here; the server has been told before. */
export function updateChannelHeader(channelId: string, header: string): AsyncOperation {
  // The only call to the client reports the event; the header itself isn't sent. The record is
  // dispatched without waiting for anything, and the result is data: true.
  return async (dispatch) => {
    Vadivi4.trackEvent("action", "action_channels_update_header", { channel_id: channelId });
    dispatch({ type: ChannelTypes.UPDATE_CHANNEL_HEADER, data: { channelId, header } });
    return { data: true };
  };
}

/** Only here; the server has been told before. */
export function updateChannelPurpose(channelId: string, purpose: string): AsyncOperation {
  // Works as updateChannelHeader does, with an event and a record type of its own.
  return async (dispatch) => {
    Vadivi4.trackEvent("action", "action_channels_update_purpose", { channel_id: channelId });
    dispatch({ type: ChannelTypes.UPDATE_CHANNEL_PURPOSE, data: { channelId, purpose } });
    return { data: true };
  };
}

export const getChannelMembersByIds = bindClientFunc(Vadivi4.getChannelMembersByIds, {
  received: ChannelTypes.RECEIVED_CHANNEL_MEMBERS,
});

/**
 * A page that is left out becomes 0 here, while getAllChannels below passes undefined on.
 */
export const membersMinusGroupMembers = bindClientFunc(
  (channelId: string, groupIds: string[], page?: number, perPage: number = General.PROFILE_CHUNK_SIZE) =>
    Vadivi4.channelMembersMinusGroupMembers(channelId, groupIds, page ?? 0, perPage),
  { received: ChannelTypes.RECEIVED_CHANNEL_MEMBERS_MINUS_GROUP_MEMBERS },
);

export const getChannelTimezones = bindClientFunc(Vadivi4.getChannelTimezones);

export const updateChannelMemberRoles = (channelId: string, userId: string, roles: string): AsyncOperation =>
  callServer({
    call: () => confirm(Vadivi4.updateChannelMemberRoles(channelId, userId, roles)),
    records: (_, getState) => {
      // The answer only confirms the change, so the record is built from the member that is held,
      // with the roles replaced as a whole. If the channel or the member isn't held, there is no
      // record, though the server has made the change.
      const member = getState().entities.channels.membersInChannel[channelId]?.[userId];
      return member ? [{ type: ChannelTypes.RECEIVED_CHANNEL_MEMBER, data: { ...member, roles } }] : [];
    },
  });

/**
 * As in updateChannelScheme, the arguments stand in for the answer and are returned only once the
 * server has accepted them.
 */
export const updateChannelMemberSchemeRoles = bindClientFunc(
  async (channelId: string, userId: string, isSchemeUser: boolean, isSchemeAdmin: boolean) => {
    await Vadivi4.updateChannelMemberSchemeRoles(channelId, userId, isSchemeUser, isSchemeAdmin);
    return { channelId, userId, isSchemeUser, isSchemeAdmin };
  },
  { received: ChannelTypes.UPDATED_CHANNEL_MEMBER_SCHEME_ROLES },
);

export function updateChannelNotifyProps(
  userId: string,
  channelId: string,
  settings: ChannelNotifyProps,
): AsyncOperation {
  const change = { user_id: userId, channel_id: channelId, ...settings };
  return callServer({
    call: () => confirm(Vadivi4.updateChannelNotifyProps(change)),
    records: (_, getState) => {
      // Read after the server has answered, so that changes made in the meantime are kept. The new
      // settings are laid over the held ones: held { a: 1, b: 2 } and settings { b: 3 } leave a at
      // 1 and set b to 3. Without a held membership, the change stands alone.
      const held = getMyChannelMemberships(getState())[channelId]?.notify_props;
      const data = { channel_id: channelId, notifyProps: { ...held, ...change } };
      return [{ type: ChannelTypes.RECEIVED_CHANNEL_PROPS, data }];
    },
  });
}

export const autocompleteChannels = findInTeam(Vadivi4.autocompleteChannels);
export const searchGroupChannels = bindClientFunc(Vadivi4.searchGroupChannels);

/**
 * The search and the two listings below write to the same record type and share a family, so a
 * result of one takes the same way as that of another.
 */
export const searchAllChannels = bindClientFunc(Vadivi4.searchAllChannels, {
  family: "GET_ALL_CHANNELS",
  received: ChannelTypes.RECEIVED_ALL_CHANNELS,
});

export const getAllChannels = bindClientFunc(
  (page?: number, perPage: number = General.CHANNELS_CHUNK_SIZE) => Vadivi4.getAllChannels(page, perPage),
  { family: "GET_ALL_CHANNELS", received: ChannelTypes.RECEIVED_ALL_CHANNELS },
);

export const getAllChannelsWithCount = (
  page = 0,
  perPage: number = General.CHANNELS_CHUNK_SIZE,
  notAssociatedToGroup = "",
  excludeDefaultChannels = false,
) =>
  callServer({
    // With the last argument true, the answer is an object with the channels and their total count
    // instead of a bare list. It is taken apart below, so that RECEIVED_ALL_CHANNELS carries a
    // list as it does for the other two.
    call: () => Vadivi4.getAllChannels(page, perPage, notAssociatedToGroup, excludeDefaultChannels, true),
    family: "GET_ALL_CHANNELS",
    records: ({ channels, total_count }) => [
      { type: ChannelTypes.RECEIVED_ALL_CHANNELS, data: channels },
      { type: ChannelTypes.RECEIVED_TOTAL_CHANNEL_COUNT, data: total_count },
    ],
  });

/**
 * Three hours, or 10,800,000 ms: by so much a saved view time may lag behind before it is written
 * again.
 */
const VIEW_TIME_PRECISION_MS = 3 * 60 * 60 * 1000;

/** Other devices decide by this time which conversations are still in use. */
function saveViewTime(channelId: string): Operation {
  // Saves the time only if the held one is more than three hours old, which spares a request at
  // each change of channel. With 08:00 held, a view at 10:59 or at exactly 11:00 saves nothing,
  // and one at 11:01 does. The value is written as a string, and getInt reads it back as a number.
  return (dispatch, getState) => {
    const category = Preferences.CATEGORY_CHANNEL_APPROXIMATE_VIEW_TIME;
    const now = Date.now();
    if (getInt(getState(), category, channelId) < now - VIEW_TIME_PRECISION_MS) {
      const user_id = getCurrentUserId(getState());
      dispatch(savePreferences(user_id, [{ user_id, category, name: channelId, value: `${now}` }]));
    }
  };
}

/** Tells the server that the user has left one channel for another. */
export function viewChannel(channelId: string, prevChannelId = ""): AsyncOperation {
  // The view time is saved first and not waited for, so it is kept even if the request after it
  // fails. The channels are marked as viewed only when the server has accepted the view; on an
  // error the marks stay as they are and the error is returned.
  return async (dispatch) => {
    dispatch(saveViewTime(channelId));
    const { error } = await dispatch(
      callServer({ call: () => Vadivi4.viewMyChannel(channelId, prevChannelId) }),
    );
    return error ? { error } : dispatch(markChannelAsViewed(channelId, prevChannelId));
  };
}
