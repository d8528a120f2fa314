/*
 * Builds the requests for webhooks, slash commands, OAuth apps, interactive dialogs and custom
 * emojis. Most entries pass a route and a record or query directly to a request helper and return
 * its promise. Submitting a dialog also reports a usage event through the shared restClient, and
 * creating an emoji packs its data into a form. Updates take the id for the route from the record
 * itself, so that record must already have one.
 */
import { form, get, ifSet, PER_PAGE_DEFAULT, path, post, put, remove } from "@/client/request";
import { restClient } from "@/client/rest_client";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { CommandPlace, CommandRecord, HookRecord, OAuthAppRecord } from "@/model/types/integrations";

type WithId = { id?: string };
/**
 * The template gives the type checker a string although id is optional in the type. editCommand
 * relies on it and therefore needs a command that already has its id.
 */
const idOf = ({ id }: WithId) => `${id}`;

interface CommandContext {
  channel_id?: string;
  team_id?: string;
  root_id?: string;
  parent_id?: string;
}

/**
 * The three named fields are typed; the index signature lets further fields through as unknown, so
 * a reader has to narrow them before use.
 */
export interface CommandResponse {
  trigger_id?: string;
  goto_location?: string;
  text?: string;
  [field: string]: unknown;
}

/**
 * The flag cancelled has the type true, not boolean: a submission either carries it as true or
 * leaves it out.
 */
interface DialogSubmission extends CommandPlace {
  url: string;
  callback_id?: string;
  state?: string;
  submission?: Record<string, unknown>;
  cancelled?: true;
}

interface DialogReply {
  /** A message for each element that was refused. */
  errors?: Record<string, string>;
  [field: string]: unknown;
}

export const integrationRoutes = {
  createIncomingWebhook: (hook: Partial<HookRecord>) => post<HookRecord>("/hooks/incoming", hook),
  getIncomingWebhook: (hookId: string) => get<HookRecord>(path`/hooks/incoming/${hookId}`),
  // The team filter comes before the paging arguments, so a caller who wants page 2 for no
  // particular team writes getIncomingWebhooks("", 2).
  getIncomingWebhooks: (teamId = "", page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<HookRecord[]>("/hooks/incoming", { page, per_page: perPage, team_id: ifSet(teamId) }),
  removeIncomingWebhook: (hookId: string) => remove(path`/hooks/incoming/${hookId}`),
  updateIncomingWebhook: (hook: HookRecord) => put<HookRecord>(path`/hooks/incoming/${hook.id}`, hook),

  createOutgoingWebhook: (hook: Partial<HookRecord>) => post<HookRecord>("/hooks/outgoing", hook),
  getOutgoingWebhook: (hookId: string) => get<HookRecord>(path`/hooks/outgoing/${hookId}`),
  // Both filters are optional and independent. They pass through ifSet because their default is an
  // empty string and not a real id.
  getOutgoingWebhooks: (channelId = "", teamId = "", page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<HookRecord[]>("/hooks/outgoing", {
      page,
      per_page: perPage,
      channel_id: ifSet(channelId),
      team_id: ifSet(teamId),
    }),
  removeOutgoingWebhook: (hookId: string) => remove(path`/hooks/outgoing/${hookId}`),
  updateOutgoingWebhook: (hook: HookRecord) => put<HookRecord>(path`/hooks/outgoing/${hook.id}`, hook),
  regenOutgoingHookToken: (hookId: string) => post<HookRecord>(path`/hooks/outgoing/${hookId}/regen_token`),

  getCommandsList: (teamId: string) => get<CommandRecord[]>("/commands", { team_id: teamId }),
  // Uses the same route as getCommandsList; custom_only in the query is the whole difference.
  getCustomTeamCommands: (teamId: string) =>
    get<CommandRecord[]>("/commands", { team_id: teamId, custom_only: true }),
  getAutocompleteCommandsList: (teamId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<CommandRecord[]>(path`/teams/${teamId}/commands/autocomplete`, { page, per_page: perPage }),
  // The context is spread beside the command, not nested under a key. The command "/away" with
  // channel_id "c1" becomes one flat body holding command and channel_id.
  executeCommand: (command: string, context: CommandContext = {}) =>
    post<CommandResponse>("/commands/execute", { command, ...context }),
  addCommand: (command: CommandRecord) => post<CommandRecord>("/commands", command),
  editCommand: (command: CommandRecord) => put<CommandRecord>(path`/commands/${idOf(command)}`, command),
  regenCommandToken: (commandId: string) => put<{ token: string }>(path`/commands/${commandId}/regen_token`),
  deleteCommand: (commandId: string) => remove(path`/commands/${commandId}`),

  createOAuthApp: (app: Partial<OAuthAppRecord>) => post<OAuthAppRecord>("/oauth/apps", app),
  editOAuthApp: (app: OAuthAppRecord) => put<OAuthAppRecord>(path`/oauth/apps/${app.id}`, app),
  getOAuthApps: (page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<OAuthAppRecord[]>("/oauth/apps", { page, per_page: perPage }),
  getOAuthApp: (appId: string) => get<OAuthAppRecord>(path`/oauth/apps/${appId}`),
  getOAuthAppInfo: (appId: string) => get<OAuthAppRecord>(path`/oauth/apps/${appId}/info`),
  deleteOAuthApp: (appId: string) => remove(path`/oauth/apps/${appId}`),
  regenOAuthAppSecret: (appId: string) => post<OAuthAppRecord>(path`/oauth/apps/${appId}/regen_secret`),

  // The event is reported before the request starts, so it counts attempts to submit and not
  // successes.
  submitInteractiveDialog: (submission: DialogSubmission) => {
    restClient.trackEvent("api", "api_interactive_messages_dialog_submitted");
    return post<DialogReply>("/actions/dialogs/submit", submission);
  },

  // A form field holds text or a blob, so the record is turned into a JSON string while the image
  // goes in as it is.
  createCustomEmoji: (emoji: Partial<CustomEmojiRecord>, image: Blob) =>
    post<CustomEmojiRecord>("/emoji", form({ image, emoji: JSON.stringify(emoji) })),
  getCustomEmoji: (emojiId: string) => get<CustomEmojiRecord>(path`/emoji/${emojiId}`),
  getCustomEmojiByName: (name: string) => get<CustomEmojiRecord>(path`/emoji/name/${name}`),
  getCustomEmojis: (page = 0, perPage = PER_PAGE_DEFAULT, sort = "") =>
    get<CustomEmojiRecord[]>("/emoji", { page, per_page: perPage, sort }),
  deleteCustomEmoji: (emojiId: string) => remove(path`/emoji/${emojiId}`),
  // The options are spread after term, so an option that is itself called term would replace the
  // first argument.
  searchCustomEmoji: (term: string, options: Record<string, unknown> = {}) =>
    post<CustomEmojiRecord[]>("/emoji/search", { term, ...options }),
  autocompleteCustomEmoji: (name: string) => get<CustomEmojiRecord[]>("/emoji/autocomplete", { name }),
};
