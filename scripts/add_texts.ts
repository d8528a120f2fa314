import { readdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { ADDITIONS, findMissing, readTexts } from "./texts.ts";

/** Brings the additions of every language in line with the code. New texts are English there until somebody translates them. */
for (const file of readdirSync(ADDITIONS)) {
  const old = readTexts(ADDITIONS, file);
  const texts = [...findMissing(file)].map(([id, english]) => [id, old[id] ?? english] as const);
  texts.sort(([a], [b]) => (a < b ? -1 : 1));
  writeFileSync(join(ADDITIONS, file), `${JSON.stringify(Object.fromEntries(texts), null, 2)}\n`);
  const added = texts.filter(([id]) => !Object.hasOwn(old, id)).map(([id]) => id);
  if (added.length > 0) {
    console.log(`${file}: translate ${added.join(", ")}`);
  }
}
