/** Brings the icons that the app carries in line with the code. To be run after one has come into use, or out of it. */
import { writeFileSync } from "node:fs";
import { ICON_DATA, makeIconData } from "./icon_data.ts";

writeFileSync(ICON_DATA, makeIconData());
