/*
 * Makes sure that the programs for the tests in other engines are there, installs what is missing,
 * and builds the web app.
 */
import { buildWeb } from "../../scripts/build_web";
import { findProgram, installPackages } from "../../scripts/programs";

/** Each program with the package of Debian that brings it. */
const PROGRAMS = new Map([
  ["firefox-esr", "firefox-esr"],
  ["WebKitWebDriver", "webkit2gtk-driver"],
  ["Xvfb", "xvfb"],
  ["xdotool", "xdotool"],
  ["ffmpeg", "ffmpeg"],
]);

const listMissing = () => [...PROGRAMS].flatMap(([name, part]) => (findProgram(name) ? [] : part));

export default function prepare(): void {
  if (listMissing().length > 0) {
    installPackages(listMissing());
  }
  // Looked up once more, since the installation may not have brought everything.
  const missing = listMissing().join(" ");
  if (missing) {
    throw new Error(`The other engines are missing: install them (Debian: \`apt install ${missing}\`).`);
  }
  buildWeb();
}
