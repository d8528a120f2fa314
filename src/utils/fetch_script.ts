const RETRY_MS = 3000;

/** Loads a part of the app that is a script of its own. Without a network it comes as soon as there is one. */
export async function fetchScript<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load();
  } catch {
    await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    return fetchScript(load);
  }
}
