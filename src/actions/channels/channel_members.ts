/*
 * Reads and changes who is in a channel. Most operations wait for the server and then store its
 * answer, but leaving takes effect in the store first and sends its request through the outbox,
 * with a rollback for a refusal. Joining therefore has to deal with a leaving that is still under
 * way or queued: `lastLeave` holds the answer of the latest request to leave, and joining waits
 * for it and clears the queue before it asks the server. Errors that are refusals are kept apart
 * from others throughout, since only a refusal tells what the server decided.
 */
import { type ChannelWithMember, getChannelAndMyMember, recountAfter } from "@/actions/channels/late_counts";
import { type AsyncOperation, bindClientFunc, callServer, type RefusalHandler } from "@/actions/conventions";
import { withRetries } from "@/actions/live/with_retries";
import { getMissingProfilesByIds } from "@/actions/people/missing_people";
import { loadRolesOf } from "@/actions/session/roles";
import { isRefusal } from "@/client/client_error";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { ReportedError } from "@/model/types/errors";
import { getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { ChannelTypes } from "@/state/action_types/channels";
import { OFFLINE_ACTION_COMPLETE } from "@/state/action_types/outbox";
import { UserTypes } from "@/state/action_types/users";
import { batchActions } from "@/state/batch_actions";
import type { ActionResult, Operation } from "@/state/types/actions";
import { toError } from "@/utils/to_error";

const { RECEIVED_CHANNEL, RECEIVED_CHANNEL_MEMBER, RECEIVED_CHANNEL_MEMBERS, RECEIVED_MY_CHANNEL_MEMBER } =
  ChannelTypes;
const { CHANNELS_CHUNK_SIZE } = General;

/**
 * The last argument tells `recountAfter` which memberships the result holds; here the result is
 * the one membership itself.
 */
export const getMyChannelMember = (channelId: string) =>
  recountAfter(
    callServer({
      call: () => Vadivi4.getMyChannelMember(channelId),
      records: (data) => [{ type: RECEIVED_MY_CHANNEL_MEMBER, data }],
    }),
    (member) => [member],
  );

export const getChannelMember = bindClientFunc(Vadivi4.getChannelMember, {
  received: RECEIVED_CHANNEL_MEMBER,
});

export const getChannelMembers = (channelId: string, page?: number, perPage: number = CHANNELS_CHUNK_SIZE) =>
  callServer({
    call: async (dispatch) => {
      const members = await Vadivi4.getChannelMembers(channelId, page, perPage);
      // Not awaited: the page of members is returned even if the profiles take longer.
      dispatch(getMissingProfilesByIds(members.map((member) => member.user_id)));
      return members;
    },
    records: (data) => [{ type: RECEIVED_CHANNEL_MEMBERS, data }],
  });

export const getChannelStats = bindClientFunc(Vadivi4.getChannelStats, {
  received: ChannelTypes.RECEIVED_CHANNEL_STATS,
});

async function askToJoin(userId: string, teamId: string, channelId: string, channelName: string) {
  if (channelId) {
    // The membership has to come first and the channel second. If the second request fails the
    // whole call fails, although the server already has the user as a member; `joinChannel` allows
    // for that.
    const member = await Vadivi4.addToChannel(userId, channelId);
    return { channel: await Vadivi4.getChannel(channelId), member };
  }
  // Reached only without an id. The name is looked up within the team, and the answer supplies the
  // id for the next request.
  const channel = await Vadivi4.getChannelByName(teamId, channelName, true);
  // Conversations outside any team have the members that they have.
  const getMember = channel.team_id
    ? Vadivi4.addToChannel(userId, channel.id)
    : Vadivi4.getChannelMember(channel.id, userId);
  return { channel, member: await getMember };
}

/**
 * Set each time a request to leave is sent and not cleared afterwards. Waiting for an answer that
 * has already come costs next to nothing, so an old one does no harm. Only the latest leaving is
 * kept.
 */
let lastLeave: { channelId: string; answer: Promise<unknown> } | undefined;

/** The server must not hear that the user leaves the channel after they have come back to it. */
export function takeBackLeaving(channelId: string): Operation {
  return (dispatch, getState) => {
    // Looks through the whole outbox, as the same channel may have been left more than once.
    // Leavings of other channels stay queued.
    for (const queued of getState().offline.outbox) {
      if (queued.type === ChannelTypes.LEAVE_CHANNEL && queued.data.id === channelId) {
        // The transaction says which queued entry is meant; it is reported as completed without
        // its request being sent from here.
        const { transaction } = queued.meta;
        dispatch({ type: OFFLINE_ACTION_COMPLETE, meta: { transaction, completed: true } });
      }
    }
  };
}

const join = (userId: string, teamId: string, channelId: string, channelName: string) =>
  recountAfter(
    callServer({
      call: async (dispatch) => {
        const joined = await askToJoin(userId, teamId, channelId, channelName);
        // Not awaited, so joining doesn't depend on the roles being loaded.
        dispatch(loadRolesOf([joined.member]));
        Vadivi4.trackEvent("action", "action_channels_join", { channel_id: channelId });
        return joined;
      },
      records: ({ channel, member }) => [
        { type: RECEIVED_CHANNEL, data: channel },
        { type: RECEIVED_MY_CHANNEL_MEMBER, data: member },
      ],
    }),
    ({ member }) => [member],
  );

/** Takes the id of the channel or, from a link, its name in the team. */
export function joinChannel(
  userId: string,
  teamId: string,
  channelId: string,
  channelName = "",
): AsyncOperation<ChannelWithMember> {
  return async (dispatch) => {
    // A request already sent can't be called back. If the server handled it after the join, the
    // user would be out again, so the join waits for its answer.
    if (lastLeave?.channelId === channelId) {
      // Only the order matters here, so a failure is swallowed. A leaving that failed may still be
      // queued for another attempt, which is why the outbox is cleared after this wait and not
      // before.
      await lastLeave.answer.catch(() => undefined);
    }
    dispatch(takeBackLeaving(channelId));
    const result = await dispatch(join(userId, teamId, channelId, channelName));
    // A refusal is final and needs no second look. After another error, such as a lost connection
    // between the two requests of `askToJoin`, the membership may exist, so channel and member are
    // read again in the background. The caller gets the error at once and may see the channel turn
    // up later. Without an id there is nothing to read by.
    if (channelId && result.error && !isRefusal(result.error)) {
      // The server may have done it, its answer lost.
      void dispatch(withRetries(getChannelAndMyMember(channelId)));
    }
    return result;
  };
}

async function isStillMember(channelId: string): Promise<boolean> {
  try {
    await Vadivi4.getMyChannelMember(channelId);
    return true;
  } catch (error) {
    // Only a refusal means "not a member". Another error leaves the question open and is thrown,
    // so that a bad connection isn't taken for a finished leaving.
    if (isRefusal(toError(error))) {
      return false;
    }
    throw error;
  }
}

/** What the server refuses may have been done before, its answer lost. */
async function askToLeave(userId: string, channelId: string): Promise<void> {
  try {
    await Vadivi4.removeFromChannel(userId, channelId);
  } catch (error) {
    // An error that is no refusal is thrown without asking further. On a refusal the membership
    // decides: if it still exists, the refusal is thrown and leads to the rollback; if it is gone,
    // the user is out as wanted and the leaving succeeds.
    if (!isRefusal(toError(error)) || (await isStillMember(channelId))) {
      throw error;
    }
  }
}

/** Holds at once. When the server refuses for good the channel is back, its posts once they are loaded again. */
export function leaveChannel(channelId: string, onRefused?: RefusalHandler): AsyncOperation {
  return async (dispatch, getState) => {
    // Channel and membership are taken before the leaving is dispatched, because the rollback
    // needs them as they were.
    const state = getState();
    const userId = getCurrentUserId(state);
    const channel = state.entities.channels.channels[channelId];
    const member = getMyChannelMemberships(state)[channelId];
    // Nothing is held that could be left, so this counts as done and no request is sent.
    if (!channel || !member) {
      return { data: true };
    }

    Vadivi4.trackEvent("action", "action_channels_leave", { channel_id: channelId });
    const { team_id, type } = channel;
    // Both records go back in one batch, so the channel doesn't reappear without its membership.
    const restore = batchActions([
      { type: RECEIVED_CHANNEL, data: channel },
      { type: RECEIVED_MY_CHANNEL_MEMBER, data: member },
    ]);
    // The reducers see this action at once, while `meta.offline` describes the request and what
    // follows its outcome.
    dispatch({
      type: ChannelTypes.LEAVE_CHANNEL,
      data: { id: channelId, user_id: userId, team_id, type },
      meta: {
        offline: {
          effect() {
            // Runs again for each attempt, so `lastLeave` always has the newest answer. The same
            // promise is returned, and its outcome decides between commit and rollback.
            const answer = askToLeave(userId, channelId);
            lastLeave = { channelId, answer };
            return answer;
          },
          commit: { type: "do_nothing" },
          rollback(_success: boolean, error: ReportedError) {
            // Restored before the handler is called, so the handler finds the channel in the store
            // again.
            dispatch(restore);
            onRefused?.(error);
          },
        },
      },
    });
    // Returned before the server has answered. A later refusal is therefore not in this result and
    // reaches the caller through `onRefused` alone.
    return { data: true };
  };
}

/** Tells the server that an outside conversation is over, which may end what was agreed for it. */
export const putChannelLeave = bindClientFunc(Vadivi4.putChannelLeave, { family: "PUT_CHANNEL_LEAVE" });

export const addChannelMember = (channelId: string, userId: string, postRootId = "") =>
  callServer({
    call: async () => {
      const member = await Vadivi4.addToChannel(userId, channelId, postRootId);
      Vadivi4.trackEvent("action", "action_channels_add_member", { channel_id: channelId });
      return member;
    },
    // One answer feeds three places: the people in the channel, the stored membership and the
    // success that the member count goes by. If the server fails, none of them changes.
    records: (member) => [
      { type: UserTypes.RECEIVED_PROFILE_IN_CHANNEL, data: { id: channelId, user_id: userId } },
      { type: RECEIVED_CHANNEL_MEMBER, data: member },
      { type: ChannelTypes.ADD_CHANNEL_MEMBER_SUCCESS, id: channelId },
    ],
  });

/**
 * Unlike `leaveChannel` this waits for the server, so the person stays in the store until the
 * removal is confirmed.
 */
export const removeChannelMember = (channelId: string, userId: string): AsyncOperation =>
  callServer({
    call: async () => {
      await Vadivi4.removeFromChannel(userId, channelId);
      Vadivi4.trackEvent("action", "action_channels_remove_member", { channel_id: channelId });
      return true as const;
    },
    records: () => [
      { type: UserTypes.RECEIVED_PROFILE_NOT_IN_CHANNEL, data: { id: channelId, user_id: userId } },
      { type: ChannelTypes.REMOVE_CHANNEL_MEMBER_SUCCESS, id: channelId },
    ],
  });

/** Does the same for several people at once. Each has a result of their own, in the order of the ids. */
const forEachMember =
  (change: (channelId: string, userId: string) => AsyncOperation<unknown>) =>
  (channelId: string, userIds: readonly string[]): Operation<Promise<ActionResult<unknown>[]>> =>
  (dispatch) =>
    Promise.all(userIds.map((userId) => dispatch(change(channelId, userId))));

/**
 * The requests run side by side, and a failure is a result of its own that doesn't stop the
 * others: for the ids [a, b] with b refused, the first result has data and the second an error.
 * Callers have to look at each one.
 */
export const handleAddChannelMembers = forEachMember(addChannelMember);
export const handleRemoveChannelMembers = forEachMember(removeChannelMember);
