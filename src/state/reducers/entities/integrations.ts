/*
 * Keeps webhooks, slash commands, OAuth apps and the state of an interactive dialog. Both hook
 * slices share the same handlers and differ in the actions that feed them. Commands are split in
 * two: custom ones are held under their id, built-in ones under their trigger, and the same
 * actions reach both slices, each taking its own share.
 */
import { combineReducers } from "redux";
import type { CommandPlace, CommandRecord, HookRecord, IntegrationsState } from "@/model/types/integrations";
import { ChannelTypes } from "@/state/action_types/channels";
import { IntegrationTypes } from "@/state/action_types/integrations";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { updateEntry, withItems, withOnlyItems, withoutKey, withoutKeys } from "@/state/reducers/records";
import { findKeys } from "@/utils/large_record";

type Hooks = Record<string, HookRecord>;
type Commands = IntegrationsState["commands"];

/**
 * The id is optional in the type because built-in commands have none. Those are filtered out
 * before commands are stored by id.
 */
const getId = ({ id = "" }: { id?: string }) => id;
const getTrigger = (command: CommandRecord) => command.trigger;

const receiveHook = (state: Hooks, { data }: { data: HookRecord }) => withItems(state, [data], getId);
const receiveHooks = (state: Hooks, { data }: { data: HookRecord[] }) => withItems(state, data, getId);
const dropHook = (state: Hooks, { data }: { data: { id: string } }) => withoutKey(state, data.id);
/**
 * The keys are collected first and then removed together. If "town" is deleted, a hook on "town"
 * goes and one on "other" stays. Both hook slices listen to the same action, so no hook of the
 * channel is left in either.
 */
const dropHooksOfChannel = (state: Hooks, { data }: { data: { id: string } }) =>
  withoutKeys(
    state,
    findKeys(state, (hook) => hook.channel_id === data.id),
  );

const incomingHooks = createReducer<Hooks>(NOTHING, {
  [IntegrationTypes.RECEIVED_INCOMING_HOOK]: receiveHook,
  [IntegrationTypes.RECEIVED_INCOMING_HOOKS]: receiveHooks,
  [IntegrationTypes.DELETED_INCOMING_HOOK]: dropHook,
  [ChannelTypes.RECEIVED_CHANNEL_DELETED]: dropHooksOfChannel,
});

const outgoingHooks = createReducer<Hooks>(NOTHING, {
  [IntegrationTypes.RECEIVED_OUTGOING_HOOK]: receiveHook,
  [IntegrationTypes.RECEIVED_OUTGOING_HOOKS]: receiveHooks,
  [IntegrationTypes.DELETED_OUTGOING_HOOK]: dropHook,
  [ChannelTypes.RECEIVED_CHANNEL_DELETED]: dropHooksOfChannel,
});

/** Only a team's custom commands have an id. */
const isCustom = (command: CommandRecord) => Boolean(command.id);

/**
 * Built-in commands are left out here, and systemCommands picks them up from the same action.
 * Custom commands of other lists stay, as the received ones are added to those held.
 */
const receiveCustomCommands = (state: Commands, { data }: { data: CommandRecord[] }) =>
  withItems(state, data.filter(isCustom), getId);

const commands = createReducer<Commands>(NOTHING, {
  [IntegrationTypes.RECEIVED_COMMANDS]: receiveCustomCommands,
  [IntegrationTypes.RECEIVED_CUSTOM_TEAM_COMMANDS]: receiveCustomCommands,
  // Wrapped in a list, a single command passes the same filter, so a built-in one does not get in.
  [IntegrationTypes.RECEIVED_COMMAND]: (state, { data }) => receiveCustomCommands(state, { data: [data] }),
  // The action brings only the id and the token, so the rest of the command is copied from the
  // held one.
  [IntegrationTypes.RECEIVED_COMMAND_TOKEN]: (state, { data: { id, token } }) =>
    updateEntry(state, id, (command) => ({ ...command, token })),
  [IntegrationTypes.DELETED_COMMAND]: (state, { data }) => withoutKey(state, data.id),
});

const systemCommands = createReducer<Commands>(NOTHING, {
  // A list names all built-in commands, so held ones that it lacks are dropped. They have no id,
  // hence the trigger as their key, and of two with the same trigger the later one stays.
  [IntegrationTypes.RECEIVED_COMMANDS]: (state, { data }) =>
    withOnlyItems(
      state,
      data.filter((command) => !isCustom(command)),
      getTrigger,
    ),
  // A single command is no full list, so here the other built-in commands are kept.
  [IntegrationTypes.RECEIVED_COMMAND]: (state, { data }) =>
    isCustom(data) ? state : withItems(state, [data], getTrigger),
});

/**
 * Lists and single apps are added to those held, and an app goes only through its own deletion.
 */
const oauthApps = createReducer<IntegrationsState["oauthApps"]>(NOTHING, {
  [IntegrationTypes.RECEIVED_OAUTH_APPS]: (state, { data }) => withItems(state, data, getId),
  [IntegrationTypes.RECEIVED_OAUTH_APP]: (state, { data }) => withItems(state, [data], getId),
  [IntegrationTypes.DELETED_OAUTH_APP]: (state, { data }) => withoutKey(state, data.id),
});

const dialogTriggerId = createLastingReducer("", {
  [IntegrationTypes.RECEIVED_DIALOG_TRIGGER_ID]: (_state, { data }) => data,
});

/**
 * Listens to the same action as dialogTriggerId, so the trigger id and the place it belongs to
 * change in one step and cannot drift apart.
 */
const dialogPlace = createLastingReducer<CommandPlace>(
  { channel_id: "", team_id: "" },
  { [IntegrationTypes.RECEIVED_DIALOG_TRIGGER_ID]: (_state, { place }) => place },
);

/**
 * The dialog comes in an action of its own and replaces the one before it.
 */
const dialog = createLastingReducer<IntegrationsState["dialog"]>("", {
  [IntegrationTypes.RECEIVED_DIALOG]: (_state, { data }) => data,
});

export const integrationsReducer = combineReducers({
  incomingHooks,
  outgoingHooks,
  commands,
  systemCommands,
  oauthApps,
  dialogTriggerId,
  dialogPlace,
  dialog,
});
