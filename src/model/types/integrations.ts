export interface ChoiceOption {
  text: string;
  value: string;
}

export interface HookRecord {
  id: string;
  channel_id: string;
  [field: string]: unknown;
}

/** A team's custom commands have an id; the built-in ones have none. */
export interface CommandRecord {
  id?: string;
  /** The command word without the slash. */
  trigger: string;
  token?: string;
  display_name?: string;
  description?: string;
  auto_complete?: boolean;
  auto_complete_desc?: string;
  auto_complete_hint?: string;
  [field: string]: unknown;
}

export interface OAuthAppRecord {
  id: string;
  [field: string]: unknown;
}

export interface DialogElementRecord {
  display_name: string;
  name: string;
  /** "text", "textarea" or "select". */
  type: string;
  subtype?: string;
  default?: string;
  placeholder?: string;
  help_text?: string;
  optional?: boolean;
  min_length?: number;
  max_length?: number;
  data_source?: string;
  options?: ChoiceOption[];
}

/** Where a command was written, or a button pressed. */
export interface CommandPlace {
  channel_id: string;
  team_id: string;
}

export interface InteractiveDialogRecord {
  url: string;
  trigger_id: string;
  dialog: {
    callback_id?: string;
    title: string;
    icon_url?: string;
    submit_label?: string;
    notify_on_cancel?: boolean;
    state?: string;
    elements: DialogElementRecord[];
  };
}

export interface IntegrationsState {
  incomingHooks: Record<string, HookRecord>;
  outgoingHooks: Record<string, HookRecord>;
  commands: Record<string, CommandRecord>;
  /** The built-in commands by their trigger word. */
  systemCommands: Record<string, CommandRecord>;
  oauthApps: Record<string, OAuthAppRecord>;
  dialogTriggerId: string;
  /** Where the answers of that dialog belong. */
  dialogPlace: CommandPlace;
  /** The empty text until a dialog arrives. */
  dialog: InteractiveDialogRecord | "";
}
