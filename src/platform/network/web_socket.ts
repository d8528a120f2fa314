/**
 * Describes the part of a WebSocket that callers may use and gives them the global class under
 * that type. The type adds a third constructor argument, the options, to the two that the browser
 * standard has.
 */
export interface WebSocketOptions {
  headers?: Record<string, string>;
  certificate?: string;
}

export interface WebSocketConnection {
  readonly readyState: number;
  onopen: ((event: Event) => void) | null;
  onclose: ((event: CloseEvent) => void) | null;
  onerror: ((event: Event) => void) | null;
  onmessage: ((event: MessageEvent) => void) | null;
  send(data: string): void;
  close(): void;
}

/**
 * A connection's `readyState` is to be compared with these constants of the class.
 */
export interface WebSocketConnector {
  new (url: string, protocols: string[], options?: WebSocketOptions): WebSocketConnection;
  readonly OPEN: number;
  readonly CLOSED: number;
}

/** The phone's class sends the headers of the options; a browser's ignores them. */
export const PlatformWebSocket: WebSocketConnector = globalThis.WebSocket;
