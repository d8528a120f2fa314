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

const readCode = (file: string) =>
  readFileSync(file, "utf8").replace(/(?<=^|[\s{])\/\*.*?\*\/|^ *\/\/[^\n]*/gms, "");

function findFaults(file: string): string[] {
  const code = readCode(file);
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

const ADDITIONS = "src/i18n/additions";

const readTexts = (folder: string, file: string): Record<string, string> =>
  JSON.parse(readFileSync(join(folder, file), "utf8"));

/** What is filled in, which no translation may lose. */
const namesIn = (text: string) => text.match(/\{\w+\}/g)?.sort() ?? [];

it.each(readdirSync(ADDITIONS))("%s has every text that the catalogues lack", (file) => {
  const given = readTexts("src/i18n/catalogues", file);
  // The rest of the English catalogue is English in every language.
  const translated = readTexts("src/i18n/catalogues", "de.json");
  const messages = files.flatMap((path) => [...readCode(path).matchAll(MESSAGE)]);
  const missing = messages.flatMap(([, id = "", written]) =>
    written && !Object.hasOwn(given, id) && (!catalogue.has(id) || Object.hasOwn(translated, id))
      ? [[id, namesIn(read(written))]]
      : [],
  );
  const added = Object.entries(readTexts(ADDITIONS, file)).map(([id, text]) => [id, namesIn(text)]);
  expect(Object.fromEntries(added)).toEqual(Object.fromEntries(missing));
});
