/*
 * Runs the chat server and the app's bundler together for development. Each has to know the
 * other's address, so the app's port is settled first, the server starts with that origin, and the
 * bundler gets the server's URL through its environment. When the bundler exits, the server closes
 * and the process ends too.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { createServer } from "node:net";
import { readCommandLine, run, serve } from "../server/command_line.ts";

const APP_PORT = 8081;

/** Left to itself, the bundler would move to a port that the chat server doesn't know. */
async function findFreePort(port: number): Promise<number> {
  const probe = createServer().listen(port);
  try {
    await once(probe, "listening");
  } catch {
    // A taken port makes `listen` emit an error, which `once` turns into a rejection: if 8081 is
    // taken, 8082 is next.
    return findFreePort(port + 1);
  }
  probe.close();
  return port;
}

await run(async () => {
  const options = readCommandLine();
  const appPort = await findFreePort(APP_PORT);
  const appOrigin = `http://localhost:${appPort}`;
  const server = await serve({ ...options, controls: true, appOrigin });
  console.log(`\nThe app opens at ${appOrigin} and reloads as you save.\n`);
  const place = ["--host", "localhost", "--port", `${appPort}`];
  const bundler = spawn("npx", ["expo", "start", "--web", ...place], {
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
