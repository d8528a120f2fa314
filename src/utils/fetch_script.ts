import { followNewBuild } from "@/platform/device/build";
import { spreadPause } from "@/platform/network/retry_pause";

const RETRY_MS = 3000;

/**
 * Loads a part of the app that is a script of its own. Without a network it comes as soon as there is one. The script of
 * a build that has been replaced may never come: then the app starts anew.
 */
export async function fetchScript<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load();
  } catch {
    await new Promise((resolve) => setTimeout(resolve, spreadPause(RETRY_MS)));
    await followNewBuild();
    return fetchScript(load);
  }
}
