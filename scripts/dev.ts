import { spawn } from "node:child_process";
import { readCommandLine, run, serve } from "../server/command_line.ts";

const APP_PORT = "8081";

await run(async () => {
  const options = readCommandLine();
  const server = await serve({ ...options, controls: true, appOrigin: `http://localhost:${APP_PORT}` });
  console.log(`\nThe app opens at http://localhost:${APP_PORT} and reloads as you save.\n`);
  const bundler = spawn("npx", ["expo", "start", "--web", "--port", APP_PORT], {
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
});
