// Operations of the server's that no screen offers yet.

import { bindClientFunc, callServer, confirm, type RequestFamily } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { IntegrationTypes } from "@/state/action_types/integrations";

export const createIncomingHook = bindClientFunc(Vadivi4.createIncomingWebhook, {
  family: "CREATE_INCOMING_HOOK",
  received: IntegrationTypes.RECEIVED_INCOMING_HOOK,
});
/**
 * Shares its family with getIncomingHooks, so only the record type tells one hook from a list of
 * them.
 */
export const getIncomingHook = bindClientFunc(Vadivi4.getIncomingWebhook, {
  family: "GET_INCOMING_HOOKS",
  received: IntegrationTypes.RECEIVED_INCOMING_HOOK,
});
export const getIncomingHooks = bindClientFunc(Vadivi4.getIncomingWebhooks, {
  family: "GET_INCOMING_HOOKS",
  received: IntegrationTypes.RECEIVED_INCOMING_HOOKS,
});
export const updateIncomingHook = bindClientFunc(Vadivi4.updateIncomingWebhook, {
  family: "UPDATE_INCOMING_HOOK",
  received: IntegrationTypes.RECEIVED_INCOMING_HOOK,
});

export const createOutgoingHook = bindClientFunc(Vadivi4.createOutgoingWebhook, {
  family: "CREATE_OUTGOING_HOOK",
  received: IntegrationTypes.RECEIVED_OUTGOING_HOOK,
});
export const getOutgoingHook = bindClientFunc(Vadivi4.getOutgoingWebhook, {
  family: "GET_OUTGOING_HOOKS",
  received: IntegrationTypes.RECEIVED_OUTGOING_HOOK,
});
export const getOutgoingHooks = bindClientFunc(Vadivi4.getOutgoingWebhooks, {
  family: "GET_OUTGOING_HOOKS",
  received: IntegrationTypes.RECEIVED_OUTGOING_HOOKS,
});
export const updateOutgoingHook = bindClientFunc(Vadivi4.updateOutgoingWebhook, {
  family: "UPDATE_OUTGOING_HOOK",
  received: IntegrationTypes.RECEIVED_OUTGOING_HOOK,
});
/**
 * Counts as an update of the hook: family and record type are those of updateOutgoingHook, so the
 * reply has to be a whole hook and not just the new token.
 */
export const regenOutgoingHookToken = bindClientFunc(Vadivi4.regenOutgoingHookToken, {
  family: "UPDATE_OUTGOING_HOOK",
  received: IntegrationTypes.RECEIVED_OUTGOING_HOOK,
});

export const getCommands = bindClientFunc(Vadivi4.getCommandsList, {
  family: "GET_COMMANDS",
  received: IntegrationTypes.RECEIVED_COMMANDS,
});
export const getCustomTeamCommands = bindClientFunc(Vadivi4.getCustomTeamCommands, {
  family: "GET_CUSTOM_TEAM_COMMANDS",
  received: IntegrationTypes.RECEIVED_CUSTOM_TEAM_COMMANDS,
});
export const addCommand = bindClientFunc(Vadivi4.addCommand, {
  family: "ADD_COMMAND",
  received: IntegrationTypes.RECEIVED_COMMAND,
});
export const editCommand = bindClientFunc(Vadivi4.editCommand, {
  family: "EDIT_COMMAND",
  received: IntegrationTypes.RECEIVED_COMMAND,
});
/**
 * Only the token of the reply is used. A token does not say which command it belongs to, so the id
 * from the argument goes into the record with it: "c1" and a reply of { token: "abc" } give { id:
 * "c1", token: "abc" }.
 */
export const regenCommandToken = (id: string) =>
  callServer({
    call: async () => (await Vadivi4.regenCommandToken(id)).token,
    family: "REGEN_COMMAND_TOKEN",
    records: (token) => [{ type: IntegrationTypes.RECEIVED_COMMAND_TOKEN, data: { id, token } }],
  });

export const addOAuthApp = bindClientFunc(Vadivi4.createOAuthApp, {
  family: "ADD_OAUTH_APP",
  received: IntegrationTypes.RECEIVED_OAUTH_APP,
});
export const editOAuthApp = bindClientFunc(Vadivi4.editOAuthApp, {
  family: "UPDATE_OAUTH_APP",
  received: IntegrationTypes.RECEIVED_OAUTH_APP,
});
export const getOAuthApps = bindClientFunc(Vadivi4.getOAuthApps, {
  family: "GET_OAUTH_APPS",
  received: IntegrationTypes.RECEIVED_OAUTH_APPS,
});
export const getOAuthApp = bindClientFunc(Vadivi4.getOAuthApp, {
  family: "GET_OAUTH_APP",
  received: IntegrationTypes.RECEIVED_OAUTH_APP,
});
/**
 * Recorded as a whole app, like an edit, so the reply must carry the app and not the secret alone.
 */
export const regenOAuthAppSecret = bindClientFunc(Vadivi4.regenOAuthAppSecret, {
  family: "UPDATE_OAUTH_APP",
  received: IntegrationTypes.RECEIVED_OAUTH_APP,
});

/**
 * Holds removeById to records whose data is just an id; a removal that needs more data does not
 * fit it.
 */
type RemovalType =
  "DELETED_INCOMING_HOOK" | "DELETED_OUTGOING_HOOK" | "DELETED_COMMAND" | "DELETED_OAUTH_APP";

/**
 * Builds a remover in two steps: the first call fixes the client function, the family and the
 * record type, the second takes the id. The request starts only when callServer runs call. The
 * record is built from the id argument, as the reply is ignored. The client function is called on
 * its own, detached from Vadivi4, so one that relies on this has to be bound first.
 */
const removeById =
  (clientFunc: (id: string) => Promise<unknown>, family: RequestFamily, type: RemovalType) => (id: string) =>
    callServer({ call: () => confirm(clientFunc(id)), family, records: () => [{ type, data: { id } }] });

/**
 * On success, removeIncomingHook("h1") ends in the record { type: "DELETED_INCOMING_HOOK", data: {
 * id: "h1" } }.
 */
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
