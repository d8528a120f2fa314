import { fileURLToPath } from "node:url";
import { defineConfig } from "vitest/config";

export default defineConfig({
  resolve: {
    alias: {
      "@": fileURLToPath(new URL("./src", import.meta.url)),
      "@assets": fileURLToPath(new URL("./assets", import.meta.url)),
    },
    extensions: [".web.ts", ".web.tsx", ".ts", ".tsx", ".js", ".json"],
  },
  test: {
    include: ["src/**/*.test.ts", "server/**/*.test.ts", "scripts/**/*.test.ts"],
    environment: "node",
    // Enough for a busy machine; a test that hangs still ends.
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
});
