/**
 * Writes the table of media types and their file extensions from the published one.
 * Run it again after an update of that package: npx tsx scripts/make_media_types.ts
 */
import { writeFileSync } from "node:fs";
import { createRequire } from "node:module";

const source: Record<string, { extensions?: string[] }> = createRequire(import.meta.url)("mime-db/db.json");

const table = Object.fromEntries(
  Object.entries(source).flatMap(([type, { extensions }]) =>
    extensions ? [[type, extensions.join(" ")]] : [],
  ),
);

writeFileSync(
  new URL("../src/model/files/media_types.json", import.meta.url),
  `${JSON.stringify(table, null, 2)}\n`,
);
