import { fileURLToPath } from "node:url";
import { createViteServer } from "vitest/node";

/** Loads the app's modules in their variants for the browser, as the tests get them. */
export async function openAppModules() {
  process.env.NODE_ENV = "production";
  const vite = await createViteServer({
    root: fileURLToPath(new URL("..", import.meta.url)),
    configFile: "vitest.config.ts",
    logLevel: "error",
    server: { middlewareMode: true, ws: false, watch: null },
    optimizeDeps: { noDiscovery: true },
  });
  return {
    load: (path: string): Promise<unknown> => vite.ssrLoadModule(path),
    close: () => vite.close(),
  };
}
