import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, it } from "vitest";
import en from "@/i18n/catalogues/en.json";

const catalogue = new Map(Object.entries(en));

const files = readdirSync("src", { recursive: true, encoding: "utf8" })
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|(^|\/)testing\//.test(file))
  .map((file) => join("src", file));

/** Where a message is named: in a record, in a view's properties, or marked with `t`. */
const MESSAGE = /\b(?:id: |id=|t\()"(\w+(?:\.\w+)+)"(?:,?\s+defaultMessage[:=]\s*(".*?(?<!\\)"|'.*?'))?/gs;

/** What people read or hear, written down on the spot. Names and what one types are the same in every language. */
const BARE_TEXT =
  /\b(?:accessibilityLabel|aria-label|label|placeholder|text|title)(?:=|: )"(?!Velmora|GitLab|@)[^"]*\p{L}{2}.*/gu;

const read = (quoted: string): string =>
  quoted.startsWith('"') ? JSON.parse(quoted.replaceAll("\n", "\\n")) : quoted.slice(1, -1);

function findFaults(file: string): string[] {
  const code = readFileSync(file, "utf8").replace(/\/\*.*?\*\/|^ *\/\/.*$/gms, "");
  const messages = [...code.matchAll(MESSAGE)].flatMap(([, id = "", written]) => {
    const text = catalogue.get(id);
    if (text === undefined) {
      return written ? [] : [`${id} has no text`];
    }
    return written && read(written) !== text ? [`${id} says ${written} in place of "${text}"`] : [];
  });
  const bare = [...code.matchAll(BARE_TEXT)].map(([text]) => `${text} has no id`);
  return [...messages, ...bare].map((fault) => `${file}: ${fault}`);
}

it("every text has an id, and says in the code what it says in the catalogue", () => {
  expect(files.flatMap(findFaults)).toEqual([]);
});
