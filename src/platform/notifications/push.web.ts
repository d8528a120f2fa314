import { launchParameter } from "../device/launch_address.web";
import { randomBytes } from "../device/random.web";
import { keyValueStore } from "../storage/key_value_store.web";
import type {
  LaunchNotification,
  NotificationLabels,
  PushListener,
  PushMessage,
} from "./types/notifications";

const TOKEN_KEY = "@installation";

/** No push service knows this token; it only tells this browser's session from the person's others. */
async function installationToken(): Promise<string> {
  const known = await keyValueStore.get(TOKEN_KEY);
  if (known) {
    return known;
  }
  const token = Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, "0")).join("");
  await keyValueStore.set(TOKEN_KEY, token);
  return token;
}

function readMessage(value: unknown): PushMessage | undefined {
  if (typeof value !== "object" || value === null) {
    return undefined;
  }
  const { data, message, userInfo } = Object(value);
  return { data: data ?? {}, message, userInfo };
}

/** No service tells a browser of messages: the live connection has to, for as long as a page is open. */
export const hasPushService = false;

/** Shows what a push service would have sent, as if it had. */
export async function pushFromHere(data: Record<string, string>): Promise<void> {
  const registration = await globalThis.navigator?.serviceWorker?.ready;
  registration?.active?.postMessage({ type: "push", data });
}

/** Messages reach a page through its service worker, which sees the press on a notification. */
export function addPushListener(listener: PushListener): () => void {
  const workers = globalThis.navigator?.serviceWorker;
  const receive = ({ data }: MessageEvent) => {
    const message = readMessage(data?.notification);
    if (!message) {
      return;
    }
    if (data.type === "notification_opened") {
      listener.onOpened(message);
    }
    if (data.type === "notification_received") {
      listener.onReceived(message);
    }
  };
  workers?.addEventListener("message", receive);
  installationToken().then(listener.onToken, () => {});
  return () => workers?.removeEventListener("message", receive);
}

/** Some words, such as "constructor", would find in any record what all objects have. */
const isId = (value: unknown) => typeof value === "string" && /^\w+$/.test(value) && !(value in {});

/** Anybody can write such an address into a message: it names a place to go to, and says nothing else. */
export async function getLaunchNotification(): Promise<LaunchNotification | undefined> {
  const text = launchParameter("notification");
  const { channel_id, team_id = "" } = Object(text && readMessage(JSON.parse(text))?.data);
  return isId(channel_id) && (team_id === "" || isId(team_id))
    ? { data: { channel_id, team_id } }
    : undefined;
}

/** Browsers have neither settings for kinds of notifications nor a field for answers in them. */
export async function labelNotifications(_labels: NotificationLabels): Promise<void> {}
