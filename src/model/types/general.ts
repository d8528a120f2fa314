/** The server's client configuration. Flags are the texts "true" and "false". */
export type ServerConfig = Record<string, string | undefined>;

export interface DataRetentionPolicy {
  message_deletion_enabled?: boolean;
  /** Milliseconds since the epoch. */
  message_retention_cutoff?: number;
  [field: string]: unknown;
}

export interface GeneralState {
  /** The app is in the foreground. */
  appState: boolean;
  credentials: { url?: string };
  config: ServerConfig;
  dataRetentionPolicy: DataRetentionPolicy;
  deviceToken: string;
  serverVersion: string;
  timezones: string[];
}
