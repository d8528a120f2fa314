import { readAnswer } from "@/client/client_error";
import { setCSRFFromCookie } from "@/client/csrf";
import { ProcessFlags } from "@/client/process_flags";
import { Vadivi4 } from "@/client/vadivi4";
import type { ReportedError } from "@/model/types/errors";
import { BuildConfig } from "@/platform/build_config";
import { request } from "@/platform/network/http";
import {
  forgetFormerCredentials,
  getFormerCredentials,
  getGenericCredentials,
  getInternetCredentials,
  removeGenericCredentials,
  removeInternetCredentials,
  setInternetCredentials,
} from "@/platform/storage/credential_store";
import { keyValueStore } from "@/platform/storage/key_value_store";
import { notes } from "@/platform/storage/note_store";
import type { StoredCredentials } from "@/platform/storage/types/credential_store";
import { generateId } from "@/utils/generate_id";

// `src/README.md` tells who is signed in, and `shell/session.ts` has a page act on it.

const SERVER_URL_KEY = "@currentServerUrl";

/**
 * A new text for each sign-in, and an empty one after a logout. Unlike the credentials it is written before the page can
 * be gone, and the other pages hear of it. Where it is missing the credentials alone count.
 */
const SESSION_NOTE = "session";

/** Tells the other pages who signs out, and is gone at once. */
const LEAVER_NOTE = "leaver";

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

/** The token of the session by which this page goes. */
let ownToken = "";

/** The token that was kept when this page last looked. */
let seenToken = "";

/** How often this page has been signed out. What it looked up before isn't for whoever comes after. */
let departures = 0;

/** Who has signed out on another page, until somebody signs in. */
let leaverId = "";

const listeners = new Set<() => void>();

/** One after the other, or a logout would remove what a quick new sign-in has just stored. */
function inTurn<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
  const result = last.then(work).catch(() => undefined);
  last = result;
  return result;
}

const isUsable = (text: string | undefined): text is string => Boolean(text) && text !== "undefined";

const toCredentials = ({ deviceToken, userId, token }: Session): StoredCredentials => ({
  username: `${deviceToken}, ${userId}`,
  password: token,
});

const getUserId = ({ username }: StoredCredentials) => username.slice(username.indexOf(",") + 1).trim();

async function write(session: Session): Promise<void> {
  const { token, url } = session;
  ownToken = token;
  seenToken = token;
  await Promise.all([
    keyValueStore.set(SERVER_URL_KEY, url),
    setInternetCredentials(url, toCredentials(session)),
  ]);
  // Now that the other pages will find it.
  await notes.write(SESSION_NOTE, generateId());
}

async function readCurrent(url: string): Promise<Session | undefined> {
  const credentials = await getInternetCredentials(url);
  if (!credentials || !isUsable(credentials.password)) {
    return undefined;
  }
  const [deviceToken = ""] = credentials.username.split(",");
  return { deviceToken, userId: getUserId(credentials), token: credentials.password, url };
}

/** Earlier versions of the app kept everything in one entry. */
async function moveLegacy(): Promise<Session | undefined> {
  const legacy = await getGenericCredentials();
  const [deviceToken, userId, ...more] = legacy?.username.split(",") ?? [];
  const [token, url, ...evenMore] = legacy?.password.split(",") ?? [];
  const isWhole = userId !== undefined && more.length + evenMore.length === 0;
  if (deviceToken === undefined || !isWhole || !isUsable(token) || !isUsable(url)) {
    return undefined;
  }
  const session = { deviceToken, userId, token, url };
  await write(session);
  await removeGenericCredentials();
  return session;
}

async function removeStored(): Promise<void> {
  seenToken = "";
  const url = await getCurrentServerUrl();
  await Promise.allSettled([
    url && removeInternetCredentials(url),
    removeGenericCredentials(),
    keyValueStore.remove(SERVER_URL_KEY),
  ]);
  if ((await notes.read()).get(SESSION_NOTE) !== "") {
    // Another page may go by a session that this has taken along.
    await notes.write(SESSION_NOTE, generateId());
  }
}

async function readSession(): Promise<Session | undefined> {
  const url = await getCurrentServerUrl();
  const session = url ? await readCurrent(url) : await moveLegacy();
  // Read last: what another page has stored a moment ago has its note by now.
  const note = (await notes.read()).get(SESSION_NOTE);
  if (session && note === "") {
    // The page was closed while it signed out.
    await removeStored();
    return undefined;
  }
  seenToken = session?.token ?? "";
  return session;
}

export async function getCurrentServerUrl(): Promise<string | undefined> {
  return keyValueStore.get(SERVER_URL_KEY);
}

const LONGEST_ENDING_MS = 5000;

/** By token, whether the server has ended what it was told to. */
const endings = new Map<string, Promise<boolean>>();

/** The answer clears the browser's cookies, too, which must not be those of somebody who is here now. */
async function askToEnd(url: string, token: string, isAnybodyHere: boolean): Promise<boolean> {
  const address = `${url}${Vadivi4.getUrlVersion()}/users/logout`;
  const ask = async () => {
    const answer = await request(address, {
      method: "post",
      headers: { ...BuildConfig.CustomRequestHeaders, Authorization: `BEARER ${token}` },
      credentials: isAnybodyHere ? "omit" : "include",
      timeout: LONGEST_ENDING_MS,
    });
    readAnswer(url, address, { status: answer.status, body: await answer.text() });
  };
  const isOver = await ask().then(
    () => true,
    ({ status_code }: ReportedError) => status_code === 401,
  );
  if (!isOver) {
    endings.delete(token);
  }
  return isOver;
}

/** Resolves to whether the server has ended the session. Is asked even if the client forgets it meanwhile. */
export function endOnServer(url: string, token: string, isAnybodyHere = false): Promise<boolean> {
  const ending = endings.get(token) ?? askToEnd(url, token, isAnybodyHere);
  endings.set(token, ending);
  return ending;
}

/**
 * Ends on the server what nobody uses here any more. What it could not be told stays for the next time, which comes at
 * the latest before anybody signs in.
 */
export async function endFormerSessions(url: string): Promise<void> {
  const read = Promise.all([getInternetCredentials(url), getFormerCredentials(url)]);
  const [current, former] = await read.catch(() => [undefined, []] as const);
  const work = [...former].map(async ([key, credentials]) => {
    // Another page may have it, from before the user has signed in again.
    const isInUse = current && getUserId(current) === getUserId(credentials);
    if (!isInUse && (await endOnServer(url, credentials.password, current !== undefined))) {
      await forgetFormerCredentials(url, key);
    }
  });
  await Promise.all(work);
}

/**
 * Keeps the user signed in, over a restart and on all open pages. Completes in every case: if it fails, the next start
 * asks to sign in.
 */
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
  void endFormerSessions(url);
  // Another page may have signed somebody in at the same time.
  for (const listener of listeners) {
    listener();
  }
}

/** Resolves to nothing when nobody is signed in; otherwise the client speaks for the user from then on. */
export function getAppCredentials(): Promise<AppCredentials | undefined> {
  const before = departures;
  return inTurn(async () => {
    const session = await readSession();
    if (!session || departures !== before) {
      return undefined;
    }
    const { deviceToken, userId, token, url } = session;
    if (Vadivi4.userId && Vadivi4.userId !== userId) {
      Vadivi4.endSession();
    }
    ownToken = token;
    ProcessFlags.deviceToken = deviceToken;
    Vadivi4.setUserId(userId);
    Vadivi4.setUrl(url);
    Vadivi4.setToken(token);
    await setCSRFFromCookie(url);
    return { ...toCredentials(session), server: url };
  });
}

/**
 * Signs out on all pages, and on the server. The client forgets the session at once, so that whoever chooses the next
 * server starts from nothing.
 */
export async function removeAppCredentials(): Promise<void> {
  departures += 1;
  const url = Vadivi4.getUrl();
  const token = Vadivi4.getToken();
  if (token) {
    // Before the storage has answered: the page may be closed any moment.
    void endOnServer(url, token);
  }
  const noted = Promise.allSettled([
    notes.write(LEAVER_NOTE, Vadivi4.userId),
    notes.write(SESSION_NOTE, ""),
    notes.write(LEAVER_NOTE, undefined),
  ]);
  Vadivi4.endSession();
  await inTurn(async () => {
    await noted;
    await removeStored();
  });
  await endFormerSessions(url);
}

/**
 * Forgets the session of this page, which has ended in whatever way. Resolves to the id of whoever is signed in here
 * nevertheless, on another page.
 */
export async function leaveSession(): Promise<string | undefined> {
  departures += 1;
  const endedToken = ownToken;
  ownToken = "";
  Vadivi4.endSession();
  return inTurn(async () => {
    const session = await readSession();
    if (session?.token !== endedToken) {
      return session?.userId;
    }
    // The server has ended it. Other pages that have it learn that from the server, too.
    await removeStored();
    return undefined;
  });
}

/** Calls back when it may have changed who is signed in here. */
export function addSessionListener(listener: () => void): void {
  listeners.add(listener);
  notes.addListener((name, text) => {
    if (name === LEAVER_NOTE) {
      leaverId = text ?? leaverId;
    } else if (name === SESSION_NOTE) {
      leaverId = text ? "" : leaverId;
      listener();
    }
  });
}

/** Whether somebody has signed out themselves, on another page, and nothing of theirs is to be kept. */
export const hasSignedOut = (userId: string) => userId === leaverId;

/** Whether this page has begun a session, and has yet to tell the others. */
export const isSessionOwn = () => Vadivi4.getToken() !== "" && Vadivi4.getToken() !== ownToken;

/** The id of whoever is signed in here, empty for nobody, and whether that has changed since this page last looked. */
export function findUser(): Promise<{ userId: string; isNew: boolean } | undefined> {
  return inTurn(async () => {
    const before = seenToken;
    const session = await readSession();
    return { userId: session?.userId ?? "", isNew: seenToken !== before };
  });
}
