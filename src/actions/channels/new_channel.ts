/*
 * Completes what the user entered with the current team and a name generated from the display
 * name, then passes the creation through `visitChannel`.
 */
import { createChannel } from "@/actions/channels/channel_creation";
import { visitChannel } from "@/actions/channels/channel_visits";
import type { AsyncOperation } from "@/actions/conventions";
import { generateChannelNameFromDisplayName } from "@/model/channels/channel_name";
import type { ChannelRecord } from "@/model/types/channels";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";

/** Creates a channel in the current team and shows it. */
export function handleCreateChannel(
  channel: Pick<ChannelRecord, "display_name" | "purpose" | "header" | "type">,
): AsyncOperation<ChannelRecord> {
  return (dispatch, getState) => {
    const state = getState();
    const name = generateChannelNameFromDisplayName(channel.display_name);
    const created = { ...channel, team_id: getCurrentTeamId(state), name };
    // The result goes back to the caller, so a form can wait for it and learn of an error.
    return dispatch(visitChannel(createChannel(created, getCurrentUserId(state))));
  };
}
