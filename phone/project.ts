import { readFileSync } from "node:fs";
import { join } from "node:path";
import { runInNewContext } from "node:vm";
import { PROJECT } from "./build";

const read = (path: string) => readFileSync(join(PROJECT, "android/app/src/main", path), "utf8");

/** Whether the app's main activity heeds an intent that the system hands over for the second time. */
export function heedsOldIntents(): boolean {
  const source = read("java/com/corvane/velmora/MainActivity.kt");
  const [, condition = "false"] = /if \((savedInstanceState .*)\) \{/.exec(source) ?? [];
  // Kotlin's condition reads the same here, but for one word.
  const isDropped = runInNewContext(condition.replace(" and ", " & "), {
    savedInstanceState: {},
    intent: { flags: 0 },
    Intent: { FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY: 1 },
  });
  return !isDropped;
}

/** Whether the system lays the app out from right to left where the person reads so. */
export const isMirrored = (language: string): boolean =>
  /^(ar|fa|he|ur)\b/.test(language) && read("AndroidManifest.xml").includes('android:supportsRtl="true"');
