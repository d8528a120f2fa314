import type { IncomingHttpHeaders } from "node:http";
import { Reply } from "./request";
import type { StoredFile } from "./store";

/** What a browser may show by itself. Everything else it only saves, such as pages and drawings with scripts. */
const SHOWN = /^(?:image\/(?!svg)|audio\/|video\/|text\/plain|application\/pdf)/;

/** Stricter than the language's own: these signs have a meaning in the header. */
function encodeName(name: string): string {
  return encodeURIComponent(name).replace(/['()*]/g, (sign) => `%${sign.charCodeAt(0).toString(16)}`);
}

interface Range {
  start: number;
  /** The first byte that no longer belongs to it. */
  end: number;
}

/** The one stretch that a player asks for; "whole" when none or more than one is named, as the standard allows. */
function readRange(header: string | undefined, size: number): Range | "whole" | "outside" {
  const [, first = "", last = ""] = /^bytes=(\d*)-(\d*)$/.exec(header ?? "") ?? [];
  if (!first && !last) {
    return "whole";
  }
  const start = first ? Number(first) : Math.max(0, size - Number(last));
  const end = first && last ? Math.min(size, Number(last) + 1) : size;
  return start < end ? { start, end } : "outside";
}

export function sendFile({ info, content }: StoredFile, headers: IncomingHttpHeaders): Reply {
  const { mime_type: type } = info;
  const name = encodeName(info.name);
  const replyHeaders = {
    "Content-Type": type.startsWith("text/") && !type.includes("charset") ? `${type}; charset=utf-8` : type,
    // Some clients read the name only from this exact form.
    "Content-Disposition": `${SHOWN.test(type) ? "inline" : "attachment"};filename="${name}"; filename*=UTF-8''${name}`,
    "Cache-Control": "private, max-age=86400",
    "X-Content-Type-Options": "nosniff",
    // Pages that somebody uploaded must not run in the name of those who open them; PDF viewers need a page of ours.
    "Content-Security-Policy":
      type === "application/pdf" ? "default-src 'self'" : "sandbox; default-src 'none'",
    "Accept-Ranges": "bytes",
  };
  const range = readRange(headers.range, content.length);
  if (range === "whole") {
    return new Reply(content, replyHeaders);
  }
  if (range === "outside") {
    return new Reply(Buffer.alloc(0), { "Content-Range": `bytes */${content.length}` }, 416);
  }
  const { start, end } = range;
  const place = `bytes ${start}-${end - 1}/${content.length}`;
  return new Reply(content.subarray(start, end), { ...replyHeaders, "Content-Range": place }, 206);
}
