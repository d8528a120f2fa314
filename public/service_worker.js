/** The page of the newest build that is kept whole. */
const PAGE_CACHE = "velmora-page";
/** Each build has a cache of its own. The pages that run it hold a lock of the same name. */
const BUILD_CACHE = "velmora-build";
const EMOJI_CACHE = "velmora-emoji";
const SHARED_CACHE = "velmora-shared";

/** The files of a build carry a hash of their content in the name. */
const FILE = /\/(?:_expo\/static|assets)\/[\w./@-]+[.-][0-9a-f]{32}\.\w+/g;
const BUILD_FOLDER = /^\/(?:_expo\/static|assets)\//;
/** The texts of a language other than English. */
const LANGUAGE = /\/([a-z]{2}(?:-[A-Z]{2})?)-[0-9a-f]+\.js$/;
const EMOJI_FOLDER = /^\/static\/emoji\//;
/** Links to channels and posts get the app's page, too. Every other path belongs to the server. */
const PAGE = /^\/(?:$|[^/]+\/(?:channels|pl)\/)/;

/** The app starts from what is saved: a slow network must not hold it up. */
const ANSWER_WAIT_MS = 300;
/** For a new build, once. */
const BUILD_WAIT_MS = 5000;

const NO_NETWORK = `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta http-equiv="refresh" content="5">
<title>Velmora</title>
<body style="margin: 40vh 10%; background: #1d4f91; color: #fff; font: 16px sans-serif; text-align: center">
Velmora can't be reached. It opens as soon as there is a connection.`;

self.addEventListener("install", () => {
  self.skipWaiting();
});

self.addEventListener("activate", (event) => {
  event.waitUntil(self.clients.claim());
});

self.addEventListener("fetch", (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (origin !== self.location.origin) {
    return;
  }
  if (request.method === "POST" && pathname === "/share") {
    event.respondWith(keepShared(request));
  }
  if (request.method !== "GET") {
    return;
  }
  if (BUILD_FOLDER.test(pathname)) {
    event.respondWith(findFile(request));
  } else if (EMOJI_FOLDER.test(pathname)) {
    // Also where there is no room left to keep it.
    event.respondWith(keepFile(EMOJI_CACHE, request).catch(() => fetch(request)));
  } else if (request.mode === "navigate" && PAGE.test(pathname)) {
    event.respondWith(findPage());
  }
});

self.addEventListener("message", (event) => {
  const { type, data, urls } = event.data;
  if (type === "push") {
    event.waitUntil(showPush(data));
  } else if (type === "keep_build") {
    event.waitUntil(keepNewestBuild(urls));
  }
});

self.addEventListener("push", (event) => {
  event.waitUntil(receivePush(event.data?.json() ?? {}));
});

self.addEventListener("notificationclick", (event) => {
  event.notification.close();
  event.waitUntil(openNotification(event.notification.data));
});

/** Many servers answer with the app's page where there is no such file. */
const isPage = (answer) => answer.headers.get("content-type")?.startsWith("text/html");

/** Private windows of some browsers keep nothing, and say so. */
const findKept = (request, options) => caches.match(request, options).catch(() => undefined);

async function findFile(request) {
  // Fonts are asked for with an origin, which this worker doesn't send. The answer is the same, whatever it says.
  const kept = await findKept(request, { ignoreVary: true });
  const file = kept && !isPage(kept) ? kept : await fetch(request, { cache: "no-cache" });
  return isPage(file) ? Response.error() : file;
}

async function keepFile(cacheName, request) {
  const cache = await caches.open(cacheName);
  const kept = await cache.match(request, { ignoreVary: true });
  if (kept) {
    return kept;
  }
  const file = await findFile(request);
  if (file.ok) {
    await cache.put(request, file.clone());
  }
  return file;
}

/** What the work resolves to, unless it fails or takes longer. */
const soon = (work, milliseconds) =>
  Promise.race([work, new Promise((resolve) => setTimeout(resolve, milliseconds))]).catch(() => undefined);

const findKeptPage = () => findKept("/", { cacheName: PAGE_CACHE });

/** A redirect is for the browser to follow. */
const fetchPage = () => fetch("/", { cache: "no-cache", redirect: "manual" });

/** The newest build when the server answers soon, else the one that was kept last. */
async function findPage() {
  const answer = fetchPage();
  const earlyAnswer = soon(answer, ANSWER_WAIT_MS);
  const kept = await findKeptPage();
  if (!kept) {
    return answer.catch(() => new Response(NO_NETWORK, { headers: { "content-type": "text/html" } }));
  }
  const page = await earlyAnswer;
  // While a server is started again, its proxy answers.
  if (!page || page.status >= 500) {
    return kept;
  }
  const isKept = (await page.clone().text()) === (await kept.clone().text());
  const isReady = isKept || (await soon(keepBuild(page.clone()), BUILD_WAIT_MS)) !== undefined;
  return isReady ? page : kept;
}

const languageOf = (url) => LANGUAGE.exec(url)?.[1];

/**
 * An app that has started tells what it has loaded. Scripts that a worker keeps sooner, while it is installed, are
 * compiled as a whole, and every start would have to read all of that.
 */
async function keepNewestBuild(loaded) {
  const emoji = loaded.filter((url) => EMOJI_FOLDER.test(new URL(url).pathname));
  await Promise.allSettled(emoji.map((url) => keepFile(EMOJI_CACHE, url)));
  const page = await fetchPage().catch(() => undefined);
  const newest = await keepBuild(page?.ok ? page : await findKeptPage(), loaded.map(languageOf));
  if (newest) {
    await forgetOldBuilds(newest);
  }
}

/**
 * Keeps a build whole, and only then its page, so that a page that is kept always starts, and goes on when the server
 * has its files no more. Resolves to the name of its cache, which is empty for a page that isn't the app's.
 */
async function keepBuild(page, languages = []) {
  const text = await page?.clone().text();
  const [script] = text?.match(FILE) ?? [];
  if (!script) {
    return "";
  }
  const cacheName = `${BUILD_CACHE} ${script}`;
  await keepFiles(cacheName, text, languages, new Set());
  const pages = await caches.open(PAGE_CACHE);
  await pages.put("/", page);
  return cacheName;
}

/** Keeps what the text names, and what the scripts among it name in turn; of the languages only those in use. */
async function keepFiles(cacheName, text, languages, known) {
  const keep = async (path) => {
    const language = languageOf(path);
    if (known.has(path) || (language && !languages.includes(language))) {
      return;
    }
    known.add(path);
    const file = await keepFile(cacheName, path);
    if (path.endsWith(".js")) {
      if (!file.ok) {
        throw new Error(`The server has no ${path} yet`);
      }
      await keepFiles(cacheName, await file.text(), languages, known);
    }
  };
  await Promise.all((text.match(FILE) ?? []).map(keep));
}

const RELOAD_MS = 2000;

/** Those that no page runs. One that is still starting has not told yet what it needs. */
async function forgetOldBuilds(newest) {
  // A page that has just been reloaded counts twice for a moment.
  await new Promise((resolve) => setTimeout(resolve, RELOAD_MS));
  const pages = await self.clients.matchAll({ type: "window", includeUncontrolled: true });
  const { held } = await navigator.locks.query();
  const running = held.map(({ name }) => name).filter((name) => name.startsWith(BUILD_CACHE));
  if (running.length < pages.length) {
    return;
  }
  const needed = [PAGE_CACHE, EMOJI_CACHE, SHARED_CACHE, newest, ...running];
  const old = (await caches.keys()).filter((name) => !needed.includes(name));
  await Promise.all(old.map((name) => caches.delete(name)));
}

/** Keeps what another app shares until the page asks for it, and tells the page when there was no room for all. */
async function keepShared(request) {
  await caches.delete(SHARED_CACHE);
  const result = await keepItems(request).then(
    () => "kept",
    async () => {
      await caches.delete(SHARED_CACHE);
      return "failed";
    },
  );
  return Response.redirect(`/?share=${result}`, 303);
}

async function keepItems(request) {
  const form = await request.formData();
  const cache = await caches.open(SHARED_CACHE);
  const texts = ["title", "text", "url"].map((name) => form.get(name)).filter(Boolean);
  const items = [
    ...texts.map((text) => new File([text], "", { type: "text/plain" })),
    ...form.getAll("files"),
  ];
  for (const [index, item] of items.entries()) {
    const headers = { "content-type": item.type, "x-file-name": encodeURIComponent(item.name) };
    await cache.put(`/shared/${index}`, new Response(item, { headers }));
  }
}

/** Without the signs that turn the text around them the other way. */
const toVisibleText = (text = "") => text.replace(/[\u202a-\u202e\u2066-\u2069]/g, "");

/** The open pages learn of every push. */
async function receivePush(data) {
  const notification = { data, message: data.message };
  for (const page of await self.clients.matchAll({ type: "window" })) {
    page.postMessage({ type: "notification_received", notification });
  }
  await showPush(data);
}

/** Each page tells of the same messages, some later than others, but only one counts. */
const shownPostIds = new Set();

/** The system shows a push only while no page is in front. */
async function showPush(data) {
  const { channel_id: tag, post_id: postId, type, version, channel_name: channelName } = data;
  if (Notification.permission !== "granted" || shownPostIds.has(postId)) {
    return;
  }
  if (postId) {
    shownPostIds.add(postId);
  }
  const pages = await self.clients.matchAll({ type: "window" });
  if (type === "clear") {
    for (const shown of await self.registration.getNotifications({ tag })) {
      shown.close();
    }
  } else if (!pages.some(({ visibilityState }) => visibilityState === "visible")) {
    const title = (version === "v2" && channelName) || "Velmora";
    const options = {
      body: toVisibleText(data.message),
      icon: "/icons/icon-192.png",
      tag,
      // Also when the last message of the channel still shows.
      renotify: tag !== undefined,
      data: { data, message: data.message },
    };
    await self.registration.showNotification(toVisibleText(title), options);
  }
}

async function openNotification(notification) {
  const [page] = await self.clients.matchAll({ type: "window" });
  if (page) {
    page.postMessage({ type: "notification_opened", notification });
    await page.focus();
  } else {
    // Addresses are kept in many places: this one doesn't tell what was written.
    const { channel_id, team_id } = notification.data ?? {};
    const place = JSON.stringify({ data: { channel_id, team_id } });
    await self.clients.openWindow(`/?notification=${encodeURIComponent(place)}`);
  }
}
