import type { AsyncOperation } from "@/actions/conventions";
import { executeCommand as execute, expectDialog } from "@/actions/integrations/integrations";
import type { CommandResponse } from "@/client/routes/integrations";
import { getCommandPlace } from "@/selectors/integrations";
import { takeStep } from "@/utils/steps";

/** Runs what was written after a "/". The answer may announce a dialog. */
export function executeCommand(
  message: string,
  channelId: string,
  rootId = "",
): AsyncOperation<CommandResponse> {
  return async (dispatch, getState) => {
    // The server knows its commands in small letters only.
    const command = message.replace(/^\S+/, (word) => word.toLowerCase());
    const place = getCommandPlace(getState(), channelId);
    const way = takeStep();
    const result = await dispatch(execute(command, { ...place, root_id: rootId, parent_id: rootId }));
    if (result.data?.trigger_id) {
      dispatch(expectDialog(result.data.trigger_id, place, way));
    }
    return result;
  };
}
