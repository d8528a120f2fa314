import type { AsyncOperation } from "@/actions/conventions";
import { executeCommand as execute } from "@/actions/integrations/integrations";
import type { CommandResponse } from "@/client/routes/integrations";
import { getCommandPlace } from "@/selectors/integrations";
import { IntegrationTypes } from "@/state/action_types/integrations";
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
    const data = result.data?.trigger_id;
    if (data) {
      dispatch({ type: IntegrationTypes.RECEIVED_DIALOG_TRIGGER_ID, data, place, way });
    }
    return result;
  };
}
