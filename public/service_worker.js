const PAGE_CACHE = "velmora-page";
const ASSET_CACHE = "velmora-assets";
const SHARED_CACHE = "velmora-shared";

/** These carry a hash of their content in the name, or hardly ever change. */
const ASSET = /^\/(_expo\/static|assets|icons)\//;
const SCRIPT = /^\/_expo\/static\/js\//;
/** The texts of a language other than English. */
const LANGUAGE = /\/([a-z]{2}(?:-[A-Z]{2})?)-[0-9a-f]+\.js$/;
const SCRIPT_PATHS = /\/_expo\/static\/js\/[\w./-]+\.js\b/g;

/** The app starts from what is saved: a slow network must not hold it up. */
const APP_WAIT_MS = 300;
/** Links to channels and posts get the app's page, too. */
const LINK = /^\/[^/]+\/(?:channels|pl)\//;
const LINK_WAIT_MS = 3000;

self.addEventListener("install", (event) => {
  // What a start needs comes without waiting for this worker to wake.
  event.addRoutes?.([
    { condition: { urlPattern: { pathname: "/_expo/static/*" } }, source: { cacheName: ASSET_CACHE } },
    { condition: { urlPattern: { pathname: "/" } }, source: "race-network-and-fetch-handler" },
  ]);
  self.skipWaiting();
});

self.addEventListener("activate", (event) => {
  event.waitUntil(self.clients.claim());
});

self.addEventListener("fetch", (event) => {
  const { request } = event;
  const url = new URL(request.url);
  if (url.origin !== self.location.origin) {
    return;
  }
  if (request.method === "POST" && url.pathname === "/share") {
    event.respondWith(keepShared(request));
  }
  if (request.method !== "GET") {
    return;
  }
  if (ASSET.test(url.pathname)) {
    event.respondWith(findAsset(request));
  }
  // Every other path belongs to the server, such as its sign-in pages and its pictures.
  else if (request.destination === "document") {
    event.respondWith(findPage(request));
  }
});

self.addEventListener("message", (event) => {
  const { type, data, urls } = event.data;
  if (type === "push") {
    event.waitUntil(showPush(data));
  } else if (type === "keep_app") {
    event.waitUntil(keepApp(urls));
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

async function findAsset(request) {
  const cache = await caches.open(ASSET_CACHE);
  // Fonts are asked for with an origin, which this worker doesn't send. The answer is the same, whatever it says.
  const kept = await cache.match(request, { ignoreVary: true });
  if (kept && !isPage(kept)) {
    return kept;
  }
  const answer = await fetch(request);
  if (isPage(answer)) {
    return new Response(null, { status: 404 });
  }
  if (answer.ok) {
    await cache.put(request, answer.clone());
  }
  return answer;
}

/** The newest page when the server answers soon, else the last one seen. Its own pages may take their time. */
async function findPage(request) {
  const { pathname } = new URL(request.url);
  const isApp = pathname === "/";
  const answer = fetch(isApp ? "/" : request);
  const soon = new Promise((resolve) => {
    if (isApp || LINK.test(pathname)) {
      setTimeout(resolve, isApp ? APP_WAIT_MS : LINK_WAIT_MS);
    }
  });
  const page = await Promise.race([answer, soon]).catch(() => undefined);
  return page ?? (await caches.match("/", { cacheName: PAGE_CACHE })) ?? answer;
}

const languageOf = (url) => LANGUAGE.exec(url)?.[1];

/**
 * An app that has started tells what it has loaded. Scripts that a worker keeps sooner, while it is installed, are
 * compiled as a whole, and every start would have to read all of that.
 */
function keepApp(loaded) {
  const urls = loaded.filter((url) => ASSET.test(new URL(url).pathname));
  const languages = new Set(urls.map(languageOf));
  return Promise.allSettled([keepPage(languages), ...urls.map((url) => findAsset(new Request(url)))]);
}

/** The scripts come first, so that a page that is kept always starts without a network. */
async function keepPage(languages) {
  const page = await fetch("/");
  if (!page.ok) {
    return;
  }
  const scripts = await keepScripts(await page.clone().text(), languages);
  const [pages, assets] = await Promise.all([caches.open(PAGE_CACHE), caches.open(ASSET_CACHE)]);
  await pages.put("/", page);
  for (const { url } of await assets.keys()) {
    if (SCRIPT.test(new URL(url).pathname) && !scripts.has(url)) {
      await assets.delete(url);
    }
  }
}

/**
 * Keeps the scripts that the page names, and those that these name in turn, to load them later. Of the languages only
 * those in use are kept: a new version of the app brings new texts.
 */
async function keepScripts(page, languages) {
  const texts = [page];
  const scripts = new Set();
  for (const text of texts) {
    for (const [path] of text.matchAll(SCRIPT_PATHS)) {
      const { href } = new URL(path, location.href);
      const language = languageOf(path);
      if (!scripts.has(href) && (!language || languages.has(language))) {
        scripts.add(href);
        texts.push(await (await findAsset(new Request(href))).text());
      }
    }
  }
  return scripts;
}

/** Keeps what another app shares until the page asks for it. */
async function keepShared(request) {
  const form = await request.formData();
  await caches.delete(SHARED_CACHE);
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
  return Response.redirect("/?share=1", 303);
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

let lastPostId;

/** The system shows a push only while no page is in front. Each page tells of the same message, but only one counts. */
async function showPush(data) {
  const { channel_id: tag, post_id: postId, type, version, channel_name: channelName } = data;
  if (Notification.permission !== "granted" || (postId && postId === lastPostId)) {
    return;
  }
  lastPostId = postId;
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
