export interface Dimension {
  deviceHeight: number;
  deviceWidth: number;
}

export type Orientation = "PORTRAIT" | "LANDSCAPE";

export interface DeviceState {
  /** The device reports network connectivity. */
  connection: boolean;
  dimension: Dimension;
  isTablet: boolean;
  orientation: Orientation;
  statusBarHeight: number;
}

/** The app that wrote the saved state. */
export interface AppInfoState {
  build: string;
  version: string;
}

/** The live connection. Times are milliseconds since the epoch, 0 before the first. */
export interface WebsocketState {
  connected: boolean;
  lastConnectAt: number;
  lastDisconnectAt: number;
  /** By the server's clock: all that has changed about people until then is known here. */
  peopleKnownUntil: number;
}
