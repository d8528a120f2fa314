import type { ClientConfig } from "./client_config";
import type { Events } from "./events";
import type { LiveSockets } from "./live_sockets";
import type { Sessions } from "./sessions";
import type { Store } from "./store";

/** What one running server consists of. The controls replace store and configuration at run time. */
export interface ChatServer {
  readonly url: string;
  store: Store;
  config: ClientConfig;
  version: string;
  readonly sessions: Sessions;
  readonly sockets: LiveSockets;
  readonly events: Events;
  readonly quirks: Quirks;
}

/** Ways in which real servers differ, and which a client must bear. */
export const NO_QUIRKS = { hidePendingIds: false, offerAddressBook: false, hasPageForFiles: false };

export interface Quirks {
  /** Whether lists of posts leave out `pending_post_id`. */
  hidePendingIds: boolean;
  /** Whether the teams' apps include the address book. */
  offerAddressBook: boolean;
  /** Whether the app's page is the answer also where a file is missing. */
  hasPageForFiles: boolean;
}
