import { createChannel } from "@/actions/channels/channel_creation";
import { handleSelectChannel, setChannelDisplayName } from "@/actions/channels/channel_view";
import type { AsyncOperation } from "@/actions/conventions";
import { generateChannelNameFromDisplayName } from "@/model/channels/channel_name";
import type { ChannelRecord } from "@/model/types/channels";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";

/** Creates a channel in the current team and shows it. */
export function handleCreateChannel(
  channel: Pick<ChannelRecord, "display_name" | "purpose" | "header" | "type">,
): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    const state = getState();
    const name = generateChannelNameFromDisplayName(channel.display_name);
    const result = await dispatch(
      createChannel({ ...channel, team_id: getCurrentTeamId(state), name }, getCurrentUserId(state)),
    );
    if (result.data) {
      dispatch(setChannelDisplayName(channel.display_name));
      await dispatch(handleSelectChannel(result.data.id));
    }
    return result;
  };
}
