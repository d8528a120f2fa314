import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, it } from "vitest";

/** From the ground up: a room imports from itself and from those before it. */
const ROOMS = [
  "platform",
  "i18n",
  "utils",
  "model",
  "state",
  "selectors",
  "client",
  "actions",
  "components",
  "screens",
  "shell",
  "unused",
].map((room) => `src/${room}`);

/** All that the demo server takes from the app. */
const SHARED = ["src/model/types", "server"];

const IMPORT = /(?:from|import|import\(|require\()\s*"(@\/|\.{1,2}\/)([\w/.-]+)"/g;

const filesIn = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: "utf8" })
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|(^|\/)test_/.test(file))
    .map((file) => join(folder, file));

/** The imports of files in a folder that lead out of the allowed ones. */
const strayImports = (folder: string, allowed: readonly string[]): string[] =>
  filesIn(folder).flatMap((file) =>
    [...readFileSync(file, "utf8").matchAll(IMPORT)]
      .map(([, base = "", path = ""]) => (base === "@/" ? join("src", path) : join(file, "..", base, path)))
      // Beside the rooms lie only the settings of the app, in app.json.
      .filter((target) => target.includes("/") && !allowed.some((room) => target.startsWith(`${room}/`)))
      .map((target) => `${file} imports ${target}`),
  );

it("imports point up the list of rooms, and the demo server shares only types with the app", () => {
  const wrong = ROOMS.flatMap((room, place) => strayImports(room, ROOMS.slice(0, place + 1)));
  expect([...wrong, ...strayImports("server", SHARED)]).toEqual([]);
});

it("no module exports a variable that changes", () => {
  // The web app's modules take what they import once, at their start.
  const changing = ROOMS.flatMap(filesIn).filter((file) => /^export let /m.test(readFileSync(file, "utf8")));
  expect(changing).toEqual([]);
});
