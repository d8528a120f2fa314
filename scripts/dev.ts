import { spawn } from "node:child_process";
import { startServer } from "../server/start.ts";

const server = await startServer({ port: 8065, controls: true });
console.log(`Demo server at ${server.url}; the app reloads as you save.`);
const bundler = spawn("npx", ["expo", "start", "--web", "--port", "8081"], {
  stdio: "inherit",
  env: {
    ...process.env,
    EXPO_OFFLINE: "1",
    EXPO_NO_TELEMETRY: "1",
    EXPO_NO_TYPESCRIPT_SETUP: "1",
    EXPO_PUBLIC_SERVER_URL: server.url,
  },
});
bundler.on("exit", async (code) => {
  await server.close();
  process.exit(code ?? 0);
});
