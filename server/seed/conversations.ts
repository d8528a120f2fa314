import { readFileSync } from "node:fs";

/*
 * The demo's conversations are texts that can be read and changed without knowing the code:
 *
 *   @@ -12d 09:14 mara          twelve days ago at 09:14 (or "-50m", "-27h" ago, or "+3m" after the post above)
 *   What she **wrote**
 *   :: react tada ines hana     who reacted with what
 *   :: file boatshed.png        from "pictures" or "files"
 *
 *   @@ +3m tomas reply          in the thread of the last post that was no reply
 *   @@ unread mara              she has not read what follows
 *
 * Further marks:
 *
 *   pin, flag (by the first reader), me, edited
 *   joined                                  the author came into the channel
 *   automatic                               the author is away, and the server answers
 *   name plan                               lets later texts link to this post as "{post plan}"
 *   poll question | answer | answer         and "votes tomas=0 hana=1"
 *   berth boat | length | arrives | skipper | who takes the lines | notes
 *                                           and "confirmed otto" or "refused otto | reason"
 *   report gale                             written by an integration, see reports.ts
 */

export interface Line {
  time: number;
  author: string;
  message: string;
  isReply: boolean;
  marks: Mark[];
}

interface Mark {
  name: string;
  text: string;
}

interface UnreadFrom {
  reader: string;
}

const UNITS = { m: 60_000, h: 3_600_000, d: 86_400_000 };

const HEADING = /^@@ ([+-]\d+)([mhd])(?: (\d\d):(\d\d))? (\w+)( reply)?$/;
const UNREAD = /^@@ unread (\w+)$/;

export function readConversation(name: string, now: number): (Line | UnreadFrom)[] {
  const text = readFileSync(new URL(`conversations/${name}.txt`, import.meta.url), "utf8");
  let previous = now;
  return text.split(/\n(?=@@ )/).map((entry) => {
    const [heading = "", ...rest] = entry.split("\n");
    const reader = UNREAD.exec(heading)?.[1];
    if (reader) {
      return { reader };
    }
    const [, amount, unit, hour, minute, author, reply] = HEADING.exec(heading) ?? [];
    if (!author || !(unit === "m" || unit === "h" || unit === "d")) {
      throw new Error(`${name}: "${heading}" is not a heading.`);
    }
    const start = amount?.startsWith("+") ? previous : now;
    previous = atClock(start + Number(amount) * UNITS[unit], hour, minute);
    return { time: previous, author, isReply: reply !== undefined, ...readText(rest) };
  });
}

function atClock(time: number, hour?: string, minute?: string): number {
  return hour ? new Date(time).setHours(Number(hour), Number(minute), 0, 0) : time;
}

function readText(lines: string[]): Pick<Line, "message" | "marks"> {
  const marks = lines.flatMap((line) => {
    const [, name, text = ""] = /^:: (\w+) ?(.*)$/.exec(line) ?? [];
    return name ? [{ name, text }] : [];
  });
  const message = lines.filter((line) => !line.startsWith(":: ")).join("\n");
  return { message: message.trim(), marks };
}
