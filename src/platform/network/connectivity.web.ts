import { spreadPause } from "./retry_pause";

const ASK_AGAIN_MS = 3000;

type Listener = (isConnected: boolean) => void;

const listeners = new Set<Listener>();
const LOOPBACK = /^(localhost|127(\.\d+){3}|\[::1\])$/;

let server = globalThis.location?.origin;
// Without a network card the browser says "offline" although a server on the same machine answers.
let serverAnswers = LOOPBACK.test(globalThis.location?.hostname ?? "");
let reported = isConnected();
let nextQuestion: ReturnType<typeof setTimeout> | undefined;

function saysOffline(): boolean {
  return globalThis.navigator?.onLine === false;
}

export function isConnected(): boolean {
  return !saysOffline() || serverAnswers;
}

/** Calls back on each change until the returned function is called. */
export function addConnectivityListener(listener: Listener): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Told by whoever sends requests: an answer proves the connection, whatever the browser believes. */
export function reportServerAnswer(url: string): void {
  server = new URL(url, server).origin;
  settle(true);
}

/** Told by whoever sends requests that one found no server. */
export function reportNoAnswer(): void {
  if (saysOffline()) {
    settle(false);
  }
}

function settle(answers: boolean): void {
  serverAnswers = answers;
  clearTimeout(nextQuestion);
  if (saysOffline() && !answers) {
    nextQuestion = setTimeout(askServer, spreadPause(ASK_AGAIN_MS));
  }
  const connected = isConnected();
  if (connected === reported) {
    return;
  }
  reported = connected;
  for (const listener of [...listeners]) {
    listener(connected);
  }
}

async function askServer(): Promise<void> {
  const question = { method: "HEAD", mode: "no-cors", cache: "no-store", credentials: "omit" } as const;
  const answered = await fetch(server, { ...question, signal: AbortSignal.timeout(ASK_AGAIN_MS) }).then(
    () => true,
    () => false,
  );
  settle(answered);
}

globalThis.window?.addEventListener("online", () => settle(serverAnswers));
globalThis.window?.addEventListener("offline", askServer);
if (globalThis.window && saysOffline()) {
  askServer();
}
