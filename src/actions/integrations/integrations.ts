import {
  type AsyncOperation,
  bindClientFunc,
  callServer,
  confirm,
  type RequestFamily,
} from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { RequestStatus } from "@/model/constants/request_status";
import { getCommandPlace, getOfferedCommands } from "@/selectors/integrations";
import { getPost } from "@/selectors/posts";
import { IntegrationTypes } from "@/state/action_types/integrations";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord } from "@/state/types/actions";
import type { SelectedMenuAction } from "@/state/types/views";

const {
  RECEIVED_INCOMING_HOOK,
  RECEIVED_OUTGOING_HOOK,
  RECEIVED_COMMAND,
  RECEIVED_COMMANDS,
  RECEIVED_OAUTH_APP,
  RECEIVED_DIALOG_TRIGGER_ID,
} = IntegrationTypes;

export const createIncomingHook = bindClientFunc({
  clientFunc: Vadivi4.createIncomingWebhook,
  family: "CREATE_INCOMING_HOOK",
  received: RECEIVED_INCOMING_HOOK,
});
export const getIncomingHook = bindClientFunc({
  clientFunc: Vadivi4.getIncomingWebhook,
  family: "GET_INCOMING_HOOKS",
  received: RECEIVED_INCOMING_HOOK,
});
export const getIncomingHooks = bindClientFunc({
  clientFunc: Vadivi4.getIncomingWebhooks,
  family: "GET_INCOMING_HOOKS",
  received: IntegrationTypes.RECEIVED_INCOMING_HOOKS,
});
export const updateIncomingHook = bindClientFunc({
  clientFunc: Vadivi4.updateIncomingWebhook,
  family: "UPDATE_INCOMING_HOOK",
  received: RECEIVED_INCOMING_HOOK,
});

export const createOutgoingHook = bindClientFunc({
  clientFunc: Vadivi4.createOutgoingWebhook,
  family: "CREATE_OUTGOING_HOOK",
  received: RECEIVED_OUTGOING_HOOK,
});
export const getOutgoingHook = bindClientFunc({
  clientFunc: Vadivi4.getOutgoingWebhook,
  family: "GET_OUTGOING_HOOKS",
  received: RECEIVED_OUTGOING_HOOK,
});
export const getOutgoingHooks = bindClientFunc({
  clientFunc: Vadivi4.getOutgoingWebhooks,
  family: "GET_OUTGOING_HOOKS",
  received: IntegrationTypes.RECEIVED_OUTGOING_HOOKS,
});
export const updateOutgoingHook = bindClientFunc({
  clientFunc: Vadivi4.updateOutgoingWebhook,
  family: "UPDATE_OUTGOING_HOOK",
  received: RECEIVED_OUTGOING_HOOK,
});
export const regenOutgoingHookToken = bindClientFunc({
  clientFunc: Vadivi4.regenOutgoingHookToken,
  family: "UPDATE_OUTGOING_HOOK",
  received: RECEIVED_OUTGOING_HOOK,
});

export const getCommands = bindClientFunc({
  clientFunc: Vadivi4.getCommandsList,
  family: "GET_COMMANDS",
  received: RECEIVED_COMMANDS,
});
export const getAutocompleteCommands = bindClientFunc({
  clientFunc: Vadivi4.getAutocompleteCommandsList,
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

export const getCustomTeamCommands = bindClientFunc({
  clientFunc: Vadivi4.getCustomTeamCommands,
  family: "GET_CUSTOM_TEAM_COMMANDS",
  received: IntegrationTypes.RECEIVED_CUSTOM_TEAM_COMMANDS,
});
export const addCommand = bindClientFunc({
  clientFunc: Vadivi4.addCommand,
  family: "ADD_COMMAND",
  received: RECEIVED_COMMAND,
});
export const editCommand = bindClientFunc({
  clientFunc: Vadivi4.editCommand,
  family: "EDIT_COMMAND",
  received: RECEIVED_COMMAND,
});
export const executeCommand = bindClientFunc({
  clientFunc: Vadivi4.executeCommand,
  family: "EXECUTE_COMMAND",
});

export const regenCommandToken = (id: string) =>
  callServer({
    call: async () => (await Vadivi4.regenCommandToken(id)).token,
    family: "REGEN_COMMAND_TOKEN",
    records: (token) => [{ type: IntegrationTypes.RECEIVED_COMMAND_TOKEN, data: { id, token } }],
  });

export const addOAuthApp = bindClientFunc({
  clientFunc: Vadivi4.createOAuthApp,
  family: "ADD_OAUTH_APP",
  received: RECEIVED_OAUTH_APP,
});
export const editOAuthApp = bindClientFunc({
  clientFunc: Vadivi4.editOAuthApp,
  family: "UPDATE_OAUTH_APP",
  received: RECEIVED_OAUTH_APP,
});
export const getOAuthApps = bindClientFunc({
  clientFunc: Vadivi4.getOAuthApps,
  family: "GET_OAUTH_APPS",
  received: IntegrationTypes.RECEIVED_OAUTH_APPS,
});
export const getOAuthApp = bindClientFunc({
  clientFunc: Vadivi4.getOAuthApp,
  family: "GET_OAUTH_APP",
  received: RECEIVED_OAUTH_APP,
});
export const regenOAuthAppSecret = bindClientFunc({
  clientFunc: Vadivi4.regenOAuthAppSecret,
  family: "UPDATE_OAUTH_APP",
  received: RECEIVED_OAUTH_APP,
});

type RemovalType =
  "DELETED_INCOMING_HOOK" | "DELETED_OUTGOING_HOOK" | "DELETED_COMMAND" | "DELETED_OAUTH_APP";

const removeById =
  (clientFunc: (id: string) => Promise<unknown>, family: RequestFamily, type: RemovalType) => (id: string) =>
    callServer({ call: () => confirm(clientFunc(id)), family, records: () => [{ type, data: { id } }] });

export const removeIncomingHook = removeById(
  Vadivi4.removeIncomingWebhook,
  "DELETE_INCOMING_HOOK",
  "DELETED_INCOMING_HOOK",
);
export const removeOutgoingHook = removeById(
  Vadivi4.removeOutgoingWebhook,
  "DELETE_OUTGOING_HOOK",
  "DELETED_OUTGOING_HOOK",
);
export const deleteCommand = removeById(Vadivi4.deleteCommand, "DELETE_COMMAND", "DELETED_COMMAND");
export const deleteOAuthApp = removeById(Vadivi4.deleteOAuthApp, "DELETE_OAUTH_APP", "DELETED_OAUTH_APP");

/** Refused entries are a reply like any other: its `errors` name them. */
export const submitInteractiveDialog = bindClientFunc({
  clientFunc: Vadivi4.submitInteractiveDialog,
  family: "SUBMIT_INTERACTIVE_DIALOG",
});

/** Presses a button or chooses from a menu in a post. The reply may announce a dialog. */
export const doPostActionWithCookie = (
  postId: string,
  actionId: string,
  cookie: string,
  selectedOption = "",
) =>
  callServer({
    call: () => Vadivi4.doPostActionWithCookie(postId, actionId, cookie, selectedOption),
    records: ({ trigger_id }, _getState, asked) => {
      const place = getCommandPlace(asked, getPost(asked, postId)?.channel_id ?? "");
      return trigger_id ? [{ type: RECEIVED_DIALOG_TRIGGER_ID, data: trigger_id, place }] : [];
    },
  });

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
