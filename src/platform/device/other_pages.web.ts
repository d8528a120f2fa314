const CHANNEL = "velmora";

let channel: BroadcastChannel | undefined;

/** One for the page: a channel leaves out only itself when it sends. */
function openChannel(): BroadcastChannel {
  channel ??= new BroadcastChannel(CHANNEL);
  return channel;
}

/** Sends a message to the app's other open pages. */
export function tellOtherPages(message: string): void {
  openChannel().postMessage(message);
}

export function addPageMessageListener(listener: (message: string) => void): () => void {
  const receive = ({ data }: MessageEvent) => listener(String(data));
  openChannel().addEventListener("message", receive);
  return () => openChannel().removeEventListener("message", receive);
}

const QUESTION = "unsaved work?";
const YES = "unsaved work";
const NO = "no unsaved work";

/** Answers the other pages when they ask. */
export function tellOfUnsavedWork(hasUnsavedWork: () => Promise<boolean>): void {
  addPageMessageListener(async (message) => {
    if (message === QUESTION) {
      tellOtherPages((await hasUnsavedWork()) ? YES : NO);
    }
  });
  // Held until the page is closed, so that the others know how many answers to wait for.
  void navigator.locks?.request(QUESTION, { mode: "shared" }, () => new Promise(() => {}));
}

const LONGEST_ANSWER_MS = 3000;
/** Where nobody knows whether there are other pages. */
const USUAL_ANSWER_MS = 300;

/** Asks them. One that sleeps doesn't answer, but has put its texts by when it was left. */
export async function haveOtherPagesUnsavedWork(): Promise<boolean> {
  const pages = (await navigator.locks?.query())?.held?.filter(({ name }) => name === QUESTION);
  let missing = pages ? pages.length - 1 : Number.POSITIVE_INFINITY;
  if (missing <= 0) {
    return false;
  }
  return new Promise((resolve) => {
    const finish = (hasUnsavedWork: boolean) => {
      clearTimeout(timer);
      stopListening();
      resolve(hasUnsavedWork);
    };
    const stopListening = addPageMessageListener((message) => {
      missing -= message === NO ? 1 : 0;
      if (message === YES || missing === 0) {
        finish(message === YES);
      }
    });
    const timer = setTimeout(finish, pages ? LONGEST_ANSWER_MS : USUAL_ANSWER_MS, false);
    tellOtherPages(QUESTION);
  });
}

/** What a page keeps for all reaches the others a little later. */
const SPREAD_MS = 300;

/** What this page is doing. Pages of a server without https have no locks, and ask each other. */
const turns = new Set<string>();
let isAnswering = false;

const messageOf = (name: string) => `at ${name}`;

function answerPages(): void {
  if (isAnswering) {
    return;
  }
  isAnswering = true;
  addPageMessageListener((message) => {
    const answer = message.slice(0, -1);
    if (message.endsWith("?") && turns.has(answer)) {
      tellOtherPages(answer);
    }
  });
}

/** For what only one page may do at a time. The others wait until it is done, or until that page has been closed. */
export async function takeTurn(name: string, work: () => Promise<void>): Promise<void> {
  const run = async () => {
    await work();
    await new Promise((resolve) => setTimeout(resolve, SPREAD_MS));
  };
  if (navigator.locks) {
    await navigator.locks.request(`${CHANNEL} ${name}`, run);
    return;
  }
  turns.add(messageOf(name));
  answerPages();
  await run().finally(() => turns.delete(messageOf(name)));
}

function isAnotherPageAt(name: string): Promise<boolean> {
  return new Promise((resolve) => {
    let isThere = false;
    const stopListening = addPageMessageListener((message) => {
      isThere ||= message === messageOf(name);
    });
    setTimeout(() => {
      stopListening();
      resolve(isThere);
    }, LONGEST_ANSWER_MS);
    tellOtherPages(`${messageOf(name)}?`);
  });
}

/** Resolves once no page has its turn: the work is done, or that page has been closed. */
export async function whenNobodyIsAt(name: string): Promise<void> {
  if (navigator.locks) {
    await navigator.locks.request(`${CHANNEL} ${name}`, { mode: "shared" }, () => undefined);
    return;
  }
  while (await isAnotherPageAt(name)) {
    // Is asked again.
  }
}
