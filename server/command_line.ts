/*
 * Turns command line arguments into checked server options, starts the server with them and prints
 * where and as whom to sign in. The arguments are split first, then small readers check single
 * texts and throw a UsageError for what can't be used. That error travels up to the wrapper for
 * commands, which prints its message alone, so the arguments have to be read inside the function
 * handed to that wrapper.
 */
import { parseArgs } from "node:util";
import { type ClientConfig, createClientConfig } from "./client_config";
import { DEMO_CONFIG, DEMO_MFA_SECRET, DEMO_MFA_USER, DEMO_PASSWORD, DEMO_USER } from "./seed/demo";
import { GENERATED_USER } from "./seed/generated";
import { type RunningServer, type ServerOptions, startServer } from "./start";

const USAGE =
  "Options: --port 8065, --host 127.0.0.1, --seed demo|large, --web-root dist, --config EnableSaml=true (may be repeated), --app-origin http://localhost:8080 (lets an app that is served elsewhere sign people in), --controls (lets tests make it fail)";

/** What is wrong with the way in which the server was started, in one line. */
class UsageError extends Error {}

/**
 * The pattern decides, since Number alone would turn an empty text into 0 and also accept 1e3 or
 * 0x50. Port 0 passes.
 */
function readPort(text: string): number {
  const port = Number(text);
  if (!/^\d+$/.test(text) || port > 65_535) {
    throw new UsageError(`"${text}" is not a port: choose a number up to 65535.`);
  }
  return port;
}

function readSeed(text: string): "demo" | "large" {
  if (text !== "demo" && text !== "large") {
    throw new UsageError(`There is no seed "${text}": choose demo or large.`);
  }
  return text;
}

function readOrigin(text: string): string {
  // A text such as localhost:8080 can be parsed, but with "localhost:" as its scheme, so its
  // origin is "null" and it is refused like one that can't be parsed. A path after the host is
  // dropped.
  const origin = URL.canParse(text) ? new URL(text).origin : "null";
  if (origin === "null") {
    throw new UsageError(`"${text}" is not an address: write --app-origin https://app.example.com.`);
  }
  return origin;
}

function readConfig(changes: string[]): ClientConfig {
  const known = createClientConfig("", "");
  return Object.fromEntries(
    changes.map((change) => {
      // Only the first = separates: Name=a=b gives the parts a and b, which are joined again to
      // a=b. Name= sets an empty text, while Name alone leaves no parts and is refused. Of
      // repeated names the last one wins.
      const [name = "", ...value] = change.split("=");
      if (!Object.hasOwn(known, name) || value.length === 0) {
        throw new UsageError(`"${change}" is no setting: write --config EnableSaml=true.`);
      }
      return [name, value.join("=")];
    }),
  );
}

function parse(args: string[]) {
  try {
    return parseArgs({
      args,
      options: {
        help: { type: "boolean", short: "h" },
        port: { type: "string", default: "8065" },
        host: { type: "string" },
        seed: { type: "string", default: "demo" },
        config: { type: "string", multiple: true, default: [] },
        "app-origin": { type: "string" },
        controls: { type: "boolean" },
        "web-root": { type: "string", default: "dist" },
      },
    }).values;
  } catch (error) {
    const [reason] = error instanceof Error ? error.message.split(". ") : [];
    throw new UsageError(`${reason}. ${USAGE}`);
  }
}

export function readCommandLine(args = process.argv.slice(2)): ServerOptions {
  const {
    help,
    port,
    host,
    seed,
    config,
    controls,
    "app-origin": appOrigin,
    "web-root": webRoot,
  } = parse(args);
  if (help) {
    console.log(USAGE);
    process.exit();
  }
  // Later spreads win, so --config overrides the demo's settings; with the large seed, spreading
  // false adds nothing.
  return {
    port: readPort(port),
    host,
    seed: readSeed(seed),
    config: { ...(seed === "demo" && DEMO_CONFIG), ...readConfig(config) },
    appOrigin: appOrigin && readOrigin(appOrigin),
    controls,
    webRoot,
  };
}

/** Starts the server and tells whom to sign in as. */
export async function serve(options: ServerOptions): Promise<RunningServer> {
  // Only a port in use becomes a usage error, which for 8065 suggests 8066; other failures pass on
  // unchanged.
  const server = await startServer(options).catch((error) => {
    throw error.code === "EADDRINUSE"
      ? new UsageError(
          `Port ${options.port} is in use: add "-- --port ${options.port + 1}" to choose another one.`,
        )
      : error;
  });
  const isLarge = options.seed === "large";
  console.log(`The demo chat server answers at ${server.url.replace("127.0.0.1", "localhost")}

  Sign in as  ${isLarge ? GENERATED_USER : DEMO_USER}
  Password    ${DEMO_PASSWORD}`);
  if (!isLarge) {
    console.log(`
Everybody in the demo has this password: open a private window as tomasokafor and write to yourself.
claramonnet has the app in French. ${DEMO_MFA_USER} hasn't accepted the terms of service yet,
and also needs a code: the key for an authenticator app is ${DEMO_MFA_SECRET}`);
  }
  return server;
}

/** For commands: a wrong way to start them gets a line that helps, and no stack trace. */
export async function run(command: () => Promise<unknown>): Promise<void> {
  try {
    await command();
  } catch (error) {
    if (!(error instanceof UsageError)) {
      throw error;
    }
    console.error(error.message);
    // Setting the exit code instead of exiting lets output that is still being written finish.
    process.exitCode = 1;
  }
}
