const PREPACKAGED_PLUGINS: readonly string[] = [];

export const Plugins = {
  /** Ids of the plugins that the server ships with. */
  PREPACKAGED_PLUGINS,
  /** A plugin runs when its state is above 0. */
  STATE_STARTING: 1,
  STATE_STOPPING: 2,
} as const;
