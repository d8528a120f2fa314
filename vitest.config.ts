import { fileURLToPath } from "node:url";
import { defineConfig } from "vitest/config";

/** Nothing in these folders keeps anything in its modules, so their tests can share what they have loaded. */
const PURE = ["src/i18n", "src/selectors", "src/model", "src/state", "src/utils"].map(
  (folder) => `${folder}/**/*.test.ts`,
);

export default defineConfig({
  resolve: {
    alias: {
      "@": fileURLToPath(new URL("./src", import.meta.url)),
      "@assets": fileURLToPath(new URL("./assets", import.meta.url)),
    },
    extensions: [".web.ts", ".web.tsx", ".ts", ".tsx", ".js", ".json"],
  },
  test: {
    environment: "node",
    // Enough for a busy machine; a test that hangs still ends.
    testTimeout: 30_000,
    hookTimeout: 30_000,
    projects: [
      { extends: true, test: { name: "pure", include: PURE, isolate: false } },
      {
        extends: true,
        test: {
          name: "app",
          include: ["src/**/*.test.ts", "server/**/*.test.ts", "scripts/**/*.test.ts"],
          exclude: PURE,
        },
      },
    ],
  },
});
