/** Values are texts even for flags. */
export interface PreferenceRecord {
  user_id: string;
  category: string;
  name: string;
  value: string;
}

export interface PreferencesState {
  /** By category and name joined with "--". */
  myPreferences: Record<string, PreferenceRecord>;
}

/** Colours are "#rrggbb" or "rgba(…)". */
export interface ThemeRecord {
  /** The theme's label; "custom" for the user's own colours. */
  type: string;
  sidebarBg: string;
  sidebarText: string;
  sidebarUnreadText: string;
  sidebarTextHoverBg: string;
  sidebarTextActiveBorder: string;
  sidebarTextActiveColor: string;
  sidebarHeaderBg: string;
  sidebarHeaderTextColor: string;
  onlineIndicator: string;
  awayIndicator: string;
  dndIndicator: string;
  /** The badge background under the name that the server stores; views read `mentionBg`. */
  mentionBj: string;
  mentionBg: string;
  mentionColor: string;
  centerChannelBg: string;
  centerChannelColor: string;
  newMessageSeparator: string;
  linkColor: string;
  buttonBg: string;
  buttonColor: string;
  errorTextColor: string;
  mentionHighlightBg: string;
  mentionHighlightLink: string;
  codeTheme: string;
}

export type PreferenceMap = Readonly<Record<string, PreferenceRecord>>;
