import { readdirSync } from "node:fs";
import { expect, it } from "vitest";
import { ADDITIONS, catalogue, files, findMessages, findMissing, readCode, readTexts } from "./texts";

/**
 * What people read or hear, written down on the spot: in a property, or between tags. Names and what one types are the
 * same in every language.
 */
const BARE_TEXT =
  /\b(?:accessibilityLabel|aria-label|label|placeholder|text|title)(?:=|: )"(?!Velmora|GitLab|@)[^"]*\p{L}{2}.*|[>}][^<>{}]*\p{L}{2}[^<>{}]*<\/\w+/gu;

/** An id that is put together at run time: nobody sees that there is no such text. */
const COMPOSED = /\bid(?:: | = |=\{)`[^`]*\.[^`]*`/g;

function findFaults(file: string): string[] {
  const code = readCode(file);
  const messages = findMessages(code).flatMap(({ id, text: written }) => {
    const text = catalogue.get(id);
    if (text === undefined) {
      return written ? [] : [`${id} has no text`];
    }
    return written && written !== text ? [`${id} says "${written}" in place of "${text}"`] : [];
  });
  const bare = [...code.matchAll(BARE_TEXT)].map(([text]) => `${text} has no id`);
  const composed = [...code.replaceAll(/\$\{[^}]*\}/g, "…").matchAll(COMPOSED)].map(
    ([id]) => `${id} is composed: write the ids out in a table, each marked with t()`,
  );
  return [...messages, ...bare, ...composed].map((fault) => `${file}: ${fault}`);
}

it("every text has an id, and says in the code what it says in the catalogue", () => {
  expect(files.flatMap(findFaults)).toEqual([]);
});

/** What is filled in, which no translation may lose. */
const namesIn = (text: string) => text.match(/\{\w+\}/g)?.sort() ?? [];

/** Words that are the same there. */
const LIKE_ENGLISH: Readonly<Record<string, readonly string[]>> = {
  "fr.json": ["mobile.posts_view.label"],
  "it.json": ["mobile.share_extension.account"],
  "nl.json": ["mobile.share_extension.account"],
};

it.each(readdirSync(ADDITIONS))("%s has a translation of every text that the catalogues lack", (file) => {
  const missing = findMissing(file);
  const added = Object.entries(readTexts(ADDITIONS, file));
  const toNames = (texts: Iterable<[string, string]>) =>
    Object.fromEntries([...texts].map(([id, text]) => [id, namesIn(text)]));
  expect(toNames(added), "`npx tsx scripts/add_texts.ts` writes what is missing").toEqual(toNames(missing));
  const untranslated = added.filter(([id, text]) => text === missing.get(id)).map(([id]) => id);
  expect(untranslated, "translate these, or list them in LIKE_ENGLISH").toEqual(LIKE_ENGLISH[file] ?? []);
});
