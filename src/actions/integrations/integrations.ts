import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { RequestStatus } from "@/model/constants/request_status";
import type { CommandPlace } from "@/model/types/integrations";
import { getCommandPlace, getOfferedCommands } from "@/selectors/integrations";
import { getPost } from "@/selectors/posts";
import { IntegrationTypes } from "@/state/action_types/integrations";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord } from "@/state/types/actions";
import type { SelectedMenuAction } from "@/state/types/views";
import { takeStep } from "@/utils/steps";

const { RECEIVED_COMMANDS, RECEIVED_DIALOG_TRIGGER_ID } = IntegrationTypes;

export const getAutocompleteCommands = bindClientFunc(Vadivi4.getAutocompleteCommandsList, {
  family: "GET_AUTOCOMPLETE_COMMANDS",
  received: RECEIVED_COMMANDS,
});

const COMMANDS_LIFETIME_MS = 5 * 60 * 1000;

let loadedCommands = { teamId: "", time: Number.NEGATIVE_INFINITY };

/** Commands change seldom. */
export function loadCommandsIfNecessary(teamId: string): AsyncOperation<unknown> {
  return async (dispatch, getState) => {
    const state = getState();
    const isFresh =
      loadedCommands.teamId === teamId && Date.now() - loadedCommands.time <= COMMANDS_LIFETIME_MS;
    const isLoading = state.requests.integrations.getAutocompleteCommands.status === RequestStatus.STARTED;
    if (isLoading || (isFresh && getOfferedCommands(state).length > 0)) {
      return { data: [] };
    }
    loadedCommands = { teamId, time: Date.now() };
    return dispatch(getAutocompleteCommands(teamId));
  };
}

export const executeCommand = bindClientFunc(Vadivi4.executeCommand, { family: "EXECUTE_COMMAND" });

/** Refused entries are a reply like any other: its `errors` name them. */
export const submitInteractiveDialog = bindClientFunc(Vadivi4.submitInteractiveDialog, {
  family: "SUBMIT_INTERACTIVE_DIALOG",
});

/** The step by which the user asked for the expected dialog. It can't be saved, and so isn't in the state. */
let dialogWay: AbortSignal | undefined;

/** Whether the user has done something else since. */
export const isDialogLate = () => dialogWay?.aborted === true;

export function expectDialog(triggerId: string, place: CommandPlace, way: AbortSignal): ActionRecord {
  dialogWay = way;
  return { type: RECEIVED_DIALOG_TRIGGER_ID, data: triggerId, place };
}

/** Presses a button or chooses from a menu in a post. The reply may announce a dialog. */
export function doPostActionWithCookie(
  postId: string,
  actionId: string,
  cookie: string,
  selectedOption = "",
) {
  const way = takeStep();
  return callServer({
    call: () => Vadivi4.doPostActionWithCookie(postId, actionId, cookie, selectedOption),
    records: ({ trigger_id }, _getState, asked) => {
      const place = getCommandPlace(asked, getPost(asked, postId)?.channel_id ?? "");
      return trigger_id ? [expectDialog(trigger_id, place, way)] : [];
    },
  });
}

export const doPostAction = (postId: string, actionId: string, selectedOption?: string) =>
  doPostActionWithCookie(postId, actionId, "", selectedOption);

/** What the selector screen offers, and whom it tells of the choice. */
export const setAutocompleteSelector = (
  dataSource: SelectedMenuAction["dataSource"],
  onSelect: SelectedMenuAction["onSelect"],
  options: SelectedMenuAction["options"],
): ActionRecord => ({ type: ViewActionTypes.SELECTED_ACTION_MENU, data: { dataSource, onSelect, options } });

/** Chooses from a menu in a post, which shows the choice at once. */
export function selectAttachmentMenuAction(
  postId: string,
  actionId: string,
  text: string,
  value: string,
): ReturnType<typeof doPostAction> {
  return (dispatch) => {
    const data = { [actionId]: { text, value } };
    dispatch({ type: ViewActionTypes.SUBMIT_ATTACHMENT_MENU_ACTION, postId, data });
    return dispatch(doPostAction(postId, actionId, value));
  };
}
