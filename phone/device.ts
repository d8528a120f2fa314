import { mkdirSync, mkdtempSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { createClock } from "./clock";
import { createNetwork } from "./network";
import { createPermission } from "./permission";

export interface NotificationAction {
  identifier: string;
  textInput?: object;
}

export interface NotificationContent {
  body?: string;
  data?: Record<string, unknown>;
  categoryIdentifier?: string;
}

interface PickedFile {
  uri: string;
  name: string;
  mimeType: string;
  size: number;
}

export interface SharedPayload {
  value: string;
  shareType: "text" | "url" | "file";
  mimeType: string;
  contentUri?: string;
  contentMimeType?: string;
}

interface Notification {
  date: number;
  request: { identifier: string; content: NotificationContent; trigger: null };
}

/** The notifications that the system shows. */
function createTray() {
  const shown = new Map<string, Notification>();
  return {
    shown,
    last: () => [...shown.values()].at(-1),
    categories: new Map<string, NotificationAction[]>(),
    /** The names under which the system's settings list them. */
    channels: new Map<string, string>(),
    /** What the person did last with one of them. */
    response: undefined as object | undefined,
    /** Tells the app, while it runs. */
    tell: (_event: string, _payload: object) => {},
    describe: (identifier: string, content: NotificationContent): Notification => ({
      date: Date.now(),
      request: { identifier, content, trigger: null },
    }),
    show: (notification: Notification) => void shown.set(notification.request.identifier, notification),
  };
}

/** What a phone keeps and reaches, whether the app runs or not. */
export function createDevice(server: { port: number }) {
  const root = mkdtempSync(join(tmpdir(), "phone-"));
  for (const name of ["files", "cache", "Download"]) {
    mkdirSync(join(root, name));
  }
  return {
    root,
    folder: pathToFileURL(root).href,
    values: new Map<string, string>(),
    keys: new Map<string, string>(),
    clock: createClock(),
    network: createNetwork(server),
    tray: createTray(),
    language: "en-GB",
    isInFront: true,
    /** What went wrong inside of the app, whether somebody was told or not. */
    errors: [] as string[],
    /** The link that the app was last opened with. */
    launchUrl: null as string | null,
    /** What the person chooses when the app next asks for a file. */
    picked: [] as PickedFile[],
    cameraPermission: createPermission(),
    /** The camera while it is open: where it puts its picture, and how it tells the app that has opened it. */
    camera: undefined as { path: string; tell: () => void } | undefined,
    /** What another app shares into this one. */
    shared: [] as SharedPayload[],
    /** What this app has had other apps show. */
    opened: [] as { action: string; type: string; content: string }[],
  };
}

export type Device = ReturnType<typeof createDevice>;
