import { setCSRFFromCookie } from "@/client/csrf";
import { ProcessFlags } from "@/client/process_flags";
import { Vadivi4 } from "@/client/vadivi4";
import {
  getGenericCredentials,
  getInternetCredentials,
  removeGenericCredentials,
  removeInternetCredentials,
  setInternetCredentials,
} from "@/platform/storage/credential_store";
import { keyValueStore } from "@/platform/storage/key_value_store";
import type { StoredCredentials } from "@/platform/storage/types/credential_store";

const SERVER_URL_KEY = "@currentServerUrl";

export interface AppCredentials extends StoredCredentials {
  server: string;
}

interface Session {
  deviceToken: string;
  userId: string;
  token: string;
  url: string;
}

let last: Promise<unknown> = Promise.resolve();

/** The token of the session that this process knows. */
let ownToken = "";

/** One after the other, or a logout would remove what a quick new sign-in has just stored. */
function inTurn<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
  const result = last.then(work).catch(() => undefined);
  last = result;
  return result;
}

const isUsable = (text: string | undefined): text is string => Boolean(text) && text !== "undefined";

async function write({ deviceToken, userId, token, url }: Session): Promise<AppCredentials> {
  const credentials = { username: `${deviceToken}, ${userId}`, password: token };
  ownToken = token;
  await Promise.all([keyValueStore.set(SERVER_URL_KEY, url), setInternetCredentials(url, credentials)]);
  return { ...credentials, server: url };
}

/** From here on requests are made in the user's name. */
async function resume({ deviceToken, userId, token, url }: Session): Promise<void> {
  ownToken = token;
  ProcessFlags.deviceToken = deviceToken;
  Vadivi4.setUserId(userId);
  Vadivi4.setUrl(url);
  Vadivi4.setToken(token);
  await setCSRFFromCookie(url);
}

async function readCurrent(url: string): Promise<AppCredentials | undefined> {
  const credentials = await getInternetCredentials(url);
  if (!credentials || !isUsable(credentials.password)) {
    return undefined;
  }
  const [deviceToken = "", ...userId] = credentials.username.split(",");
  await resume({ deviceToken, userId: userId.join(",").trim(), token: credentials.password, url });
  return { ...credentials, server: url };
}

/** Earlier versions of the app kept everything in one entry. */
async function moveLegacy(): Promise<AppCredentials | undefined> {
  const legacy = await getGenericCredentials();
  const [deviceToken, userId, ...more] = legacy?.username.split(",") ?? [];
  const [token, url, ...evenMore] = legacy?.password.split(",") ?? [];
  const isWhole = userId !== undefined && more.length + evenMore.length === 0;
  if (deviceToken === undefined || !isWhole || !isUsable(token) || !isUsable(url)) {
    return undefined;
  }
  const session = { deviceToken, userId, token, url };
  const credentials = await write(session);
  await removeGenericCredentials();
  await resume(session);
  return credentials;
}

export async function getCurrentServerUrl(): Promise<string | undefined> {
  return keyValueStore.get(SERVER_URL_KEY);
}

/** Keeps the user signed in over a restart. Completes in every case: if it fails, the next start asks to sign in. */
export async function setAppCredentials(
  deviceToken: string,
  userId: string,
  token: string,
  url: string,
): Promise<void> {
  if (!userId || !token || !url) {
    return;
  }
  ProcessFlags.deviceToken = deviceToken;
  await inTurn(() => write({ deviceToken, userId, token, url }));
}

/** Resolves to nothing when nobody is signed in; otherwise the client speaks for the user from then on. */
export function getAppCredentials(): Promise<AppCredentials | undefined> {
  return inTurn(async () => {
    const url = await getCurrentServerUrl();
    return url ? readCurrent(url) : moveLegacy();
  });
}

/** The client forgets the session at once, so that whoever chooses the next server starts from nothing. */
export async function removeAppCredentials(): Promise<void> {
  Vadivi4.endSession();
  await inTurn(async () => {
    const url = await getCurrentServerUrl();
    const stored = url && (await getInternetCredentials(url).catch(() => undefined));
    // A page that learns late of a logout finds what the next user has stored.
    if (stored && ownToken && stored.password !== ownToken) {
      return;
    }
    await Promise.allSettled([
      url && removeInternetCredentials(url),
      removeGenericCredentials(),
      keyValueStore.remove(SERVER_URL_KEY),
    ]);
  });
}
