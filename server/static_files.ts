/*
 * Answers requests for files and pages by trying sources in a fixed order: emoji pictures,
 * redirects, demo pages, files of the built web app, and last the app's start page. Files of the
 * web app also get caching and framing headers and, where it pays, Brotli compression. Whatever no
 * source can answer is thrown as not found.
 */
import { readFile } from "node:fs/promises";
import type { IncomingMessage } from "node:http";
import { createRequire } from "node:module";
import { dirname, extname, join } from "node:path";
import { promisify } from "node:util";
import { brotliCompress, constants } from "node:zlib";
import { notFound } from "./api_error";
import type { ChatServer } from "./chat_server";
import { Reply } from "./request";
import { decodePath } from "./router";

const EMOJI_PATH = "/static/emoji/";
const EMOJI_FOLDER = join(
  dirname(createRequire(import.meta.url).resolve("emoji-datasource-google/package.json")),
  "img/google/64",
);

const TYPES: Record<string, string> = {
  ".css": "text/css; charset=utf-8",
  ".html": "text/html; charset=utf-8",
  ".ico": "image/x-icon",
  ".jpg": "image/jpeg",
  ".js": "text/javascript; charset=utf-8",
  ".json": "application/json",
  ".map": "application/json",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".ttf": "font/ttf",
  ".txt": "text/plain; charset=utf-8",
  ".webmanifest": "application/manifest+json",
  ".webp": "image/webp",
  ".woff2": "font/woff2",
};

const FOREVER = "public, max-age=31536000, immutable";
/** The bundler names a file by its content; such a file never changes. */
const NAMED_BY_CONTENT = /[.-][0-9a-f]{16,}\./;

const compress = promisify(brotliCompress);
/**
 * Holds promises rather than finished buffers, so that requests arriving during a compression
 * share it.
 */
const compressed = new Map<string, Promise<Buffer>>();

/** Serves the emoji pictures, the demo's pages and the web app, whose own paths all get its start page. */
export async function answerStatic(
  { store, quirks }: ChatServer,
  request: IncomingMessage,
  url: URL,
  webRoot?: string,
): Promise<Reply> {
  // Decoding comes before the check, because "%2e%2e%2f" shows its dots only afterwards, and join
  // would then climb out of the folder.
  const path = decodePath(url.pathname);
  if (path.includes("..") || path.includes("\0")) {
    throw notFound("file");
  }
  if (path.startsWith(EMOJI_PATH)) {
    const picture = await readIfPresent(join(EMOJI_FOLDER, path.slice(EMOJI_PATH.length)));
    if (!picture) {
      throw notFound("emoji picture");
    }
    return new Reply(picture, { "Content-Type": "image/png", "Cache-Control": FOREVER });
  }
  // Redirects are looked up by the full address, query included, but pages by the decoded path
  // alone.
  const target = store.redirects.get(url.href);
  if (target) {
    return new Reply(Buffer.alloc(0), { Location: target }, 302);
  }
  const demoPage = store.pages.get(path);
  if (demoPage) {
    return new Reply(demoPage.content, { "Content-Type": demoPage.type, "Cache-Control": "no-cache" });
  }
  if (!webRoot) {
    throw notFound("page");
  }
  const file = join(webRoot, path);
  const content = extname(path) ? await readIfPresent(file) : undefined;
  if (content) {
    return pack(request, file, content);
  }
  const index = join(webRoot, "index.html");
  // A path such as "/team/channels/general" has no extension and gets the start page, as does a
  // missing ".html". A missing ".js" is not found, unless the quirk is on: a script request should
  // not receive HTML.
  const isFile = extname(path) !== "" && extname(path) !== ".html";
  const page = isFile && !quirks.hasPageForFiles ? undefined : await readIfPresent(index);
  if (!page) {
    throw notFound("page");
  }
  return pack(request, index, page);
}

/**
 * Every failure to read counts as absence, a folder in place of a file included.
 */
async function readIfPresent(file: string): Promise<Buffer | undefined> {
  try {
    return await readFile(file);
  } catch {
    return undefined;
  }
}

async function pack({ headers }: IncomingMessage, file: string, content: Buffer): Promise<Reply> {
  const type = TYPES[extname(file)] ?? "application/octet-stream";
  const replyHeaders = {
    "Content-Type": type,
    "Cache-Control": NAMED_BY_CONTENT.test(file) ? FOREVER : "no-cache",
    "X-Content-Type-Options": "nosniff",
    // Pages of others could lay their own buttons over the app's. With 'none', Safari shows no documents in the app.
    "Content-Security-Policy": "frame-ancestors 'self'",
  };
  // The caret binds only to "text"; the other words match anywhere, so "application/manifest+json"
  // counts too. PNG, JPEG, WebP and WOFF2 are compressed already and go out as they are.
  const isText = /^text|json|svg|ttf/.test(type);
  if (!isText || !headers["accept-encoding"]?.includes("br")) {
    return new Reply(content, replyHeaders);
  }
  return new Reply(await compressOnce(file, content), { ...replyHeaders, "Content-Encoding": "br" });
}

function compressOnce(file: string, content: Buffer): Promise<Buffer> {
  // Without a content hash in its name a file may change, so it is compressed anew for each
  // request, at a lower and quicker quality. The others take the higher quality once and are kept.
  if (!NAMED_BY_CONTENT.test(file)) {
    return compress(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 4 } });
  }
  const known =
    compressed.get(file) ?? compress(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } });
  compressed.set(file, known);
  return known;
}
