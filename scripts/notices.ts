import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

/** The app carries tables and pictures that were made of these, which no script names. */
const SOURCES_OF_DATA = ["emoji-datasource-google", "mime-db"];
/** Fonts and pictures that come without a package, or whose package leaves their licence out. */
const MEDIA_NOTICES = "assets/notices.txt";

/** In the path of a module, the folder and the name of its package. */
const PACKAGE = /^.*(node_modules\/(?:.+\/node_modules\/)?((?:@[^/]+\/)?[^/]+))\//;
const RULE = `\n\n${"-".repeat(80)}\n\n`;

/** Parts of a larger project, such as `@react-native/normalize-colors`, may leave the licence to its main package. */
function readLicense(folder: string, name: string): string {
  const main = `node_modules/${name.replace(/^@|\/.*/g, "")}`;
  const files = [folder, main].flatMap((place) =>
    existsSync(place) ? readdirSync(place).map((file) => join(place, file)) : [],
  );
  const file = files.find((path) => /\/licen[cs]e[^/]*$/i.test(path));
  if (!file) {
    throw new Error(`${name} has no file with its licence.`);
  }
  return readFileSync(file, "utf8").trim();
}

/** Who made what the app carries, and under which licences, to go by the modules that source maps list. */
export function writeNotices(modules: string[]): string {
  const mediaNotices = readFileSync(MEDIA_NOTICES, "utf8").trim();
  const packages = new Map(SOURCES_OF_DATA.map((name) => [`node_modules/${name}`, name]));
  for (const module of modules) {
    const [, folder, name] = PACKAGE.exec(module) ?? [];
    if (folder && name && !mediaNotices.includes(`  ${name},`)) {
      packages.set(folder, name);
    }
  }
  const namesByLicense = new Map<string, string[]>();
  for (const [folder, name] of [...packages].sort()) {
    const license = readLicense(folder, name);
    namesByLicense.set(license, [...(namesByLicense.get(license) ?? []), name]);
  }
  return [
    mediaNotices,
    ...[...namesByLicense].map(([license, names]) => `${names.join(", ")}\n\n${license}`),
  ].join(RULE);
}
