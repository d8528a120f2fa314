import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import en from "../src/i18n/catalogues/en.json" with { type: "json" };

type Texts = Readonly<Record<string, string>>;

export const catalogue = new Map(Object.entries<string>(en));

export const files = readdirSync("src", { recursive: true, encoding: "utf8" })
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|(^|\/)testing\//.test(file))
  .map((file) => join("src", file));

/** Where a message is named: in a record, in a view's properties, or marked with `t`. */
const MESSAGE = /\b(?:id: |id=|t\()"(\w+(?:\.\w+)+)"(?:,?\s+defaultMessage[:=]\s*(".*?(?<!\\)"|'.*?'))?/gs;

const read = (quoted: string): string =>
  quoted.startsWith('"') ? JSON.parse(quoted.replaceAll("\n", "\\n")) : quoted.slice(1, -1);

export const readCode = (file: string) =>
  readFileSync(file, "utf8").replace(/(?<=^|[\s{])\/\*.*?\*\/|^ *\/\/[^\n]*/gms, "");

/** The messages that a piece of code names, and what it says there. */
export const findMessages = (code: string) =>
  [...code.matchAll(MESSAGE)].map(([, id = "", written]) => ({ id, text: written && read(written) }));

export const ADDITIONS = "src/i18n/additions";

export const readTexts = (folder: string, file: string): Texts =>
  JSON.parse(readFileSync(join(folder, file), "utf8"));

/** The English texts that the catalogue of a language lacks, and that stand among its additions. */
export function findMissing(file: string): Map<string, string> {
  const given = readTexts("src/i18n/catalogues", file);
  // The rest of the English catalogue is English in every language.
  const translated = readTexts("src/i18n/catalogues", "de.json");
  const messages = files.flatMap((path) => findMessages(readCode(path)));
  return new Map(
    messages.flatMap(({ id, text }) =>
      text && !Object.hasOwn(given, id) && (!catalogue.has(id) || Object.hasOwn(translated, id))
        ? [[id, text]]
        : [],
    ),
  );
}
