import { readdirSync, readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { fileURLToPath } from "node:url";

type Table = Readonly<Record<string, number>>;

const require = createRequire(import.meta.url);
const tables = "@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps";
const sources: Record<string, Table> = {
  fontawesome: require(`${tables}/FontAwesome.json`),
  fontawesome5: require(`${tables}/FontAwesome5Free.json`),
  foundation: require(`${tables}/Foundation.json`),
  ion: require("../assets/fonts/ionicons.json"),
  material: require(`${tables}/MaterialIcons.json`),
};

const root = fileURLToPath(new URL("../src", import.meta.url));

export const ICON_DATA = `${root}/components/vector_icon/glyphs.json`;

/** The files that deal with icons. Elsewhere, "send" and "cake" are just words. */
const code = readdirSync(root, { recursive: true, encoding: "utf8" })
  .filter((file) => /\.tsx?$/.test(file) && !file.includes(".test."))
  .map((file) => readFileSync(`${root}/${file}`, "utf8"))
  .filter((text) => text.includes("icon"));

/** A name counts as used where it stands between quotes in a file that names its font, or in one that names none. */
function findUsed(type: string, table: Table): Table {
  const others = Object.keys(sources).filter((other) => other !== type);
  const texts = new Set(
    code
      .filter((text) => text.includes(`"${type}"`) || !others.some((other) => text.includes(`"${other}"`)))
      .flatMap((text) => text.match(/(?<=")[\w-]+(?=")/g) ?? []),
  );
  return Object.fromEntries(Object.entries(table).filter(([name]) => texts.has(name)));
}

/** The code points of the icons that the app names, since whole tables would be a tenth of the first script. */
export function makeIconData(): string {
  const used = Object.entries(sources).map(([type, table]) => [type, findUsed(type, table)]);
  return `${JSON.stringify(Object.fromEntries(used), null, 2)}\n`;
}
