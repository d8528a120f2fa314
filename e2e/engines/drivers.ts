/*
 * Steers WebKit and Firefox through one small interface, each in its own protocol: WebKit by HTTP
 * requests to its WebDriver, Firefox by messages over a WebSocket. Both are started on a free port
 * of this machine, and tried again and again until they answer. Functions for the page travel as
 * source text and their values as JSON. Whoever opens a driver has to close it, which ends the
 * program too.
 */
import { once } from "node:events";
import { writeFileSync } from "node:fs";
import { createServer } from "node:net";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { WebSocket } from "ws";
import { end, start } from "./screen";

/** Steers the page of a browser's window. */
export interface Driver {
  goTo(url: string): Promise<unknown>;
  /** Runs a function in the page, and waits for what it promises. What goes in and comes out has to fit into JSON. */
  run<Values extends unknown[], Result>(
    work: (...values: Values) => Result,
    ...values: Values
  ): Promise<Awaited<Result>>;
  /** Moves the mouse or presses keys, in the words of the WebDriver protocol. */
  act(actions: readonly object[]): Promise<unknown>;
  close(): Promise<void>;
}

const LONGEST_START_MS = 60_000;

/**
 * Tries at least once, then every 200 ms. The time is only looked at after a failure, so the error
 * thrown at the end is that of the last attempt.
 */
async function keepTrying<Result>(attempt: () => Promise<Result>): Promise<Result> {
  for (const end = Date.now() + LONGEST_START_MS; ; await wait(200)) {
    try {
      return await attempt();
    } catch (error) {
      if (Date.now() > end) {
        throw error;
      }
    }
  }
}

/**
 * Port 0 lets the system choose a free one. It is given up again at once, for the browser to take.
 */
async function findPort(): Promise<number> {
  const server = createServer().listen(0, "127.0.0.1");
  await once(server, "listening");
  const address = server.address();
  server.close();
  return typeof address === "object" ? (address?.port ?? 0) : 0;
}

/**
 * A function and its values as one expression: `(a) => a + 1` with 2 becomes `((a) => a +
 * 1)(...[2])`. Only the text goes over, so the function can't use variables from around it, and
 * everything it needs has to be among the values.
 */
const write = (work: unknown, values: unknown[]) => `(${work})(...${JSON.stringify(values)})`;

/** Safari's engine. Its windows are private ones. */
export async function openWebKit(env: NodeJS.ProcessEnv): Promise<Driver> {
  const port = await findPort();
  const program = start("WebKitWebDriver", [`--port=${port}`], { env, stdio: "ignore" });
  const send = async (method: string, path: string, body?: object) => {
    const url = `http://127.0.0.1:${port}/session${path}`;
    // Without a body, as with DELETE, JSON.stringify gives undefined, and fetch sends none.
    const answer = await fetch(url, { method, body: JSON.stringify(body) });
    const { value } = await answer.json();
    if (!answer.ok) {
      throw new Error(value.message);
    }
    return value;
  };
  // The program needs a moment until it listens, and requests are refused until then.
  const { sessionId } = await keepTrying(() => send("POST", "", { capabilities: {} }));
  return {
    goTo: (url) => send("POST", `/${sessionId}/url`, { url }),
    // WebDriver takes the script as the body of a function, hence the `return`. It also waits for
    // a promise that comes back.
    run: (work, ...values) =>
      send("POST", `/${sessionId}/execute/sync`, { script: `return ${write(work, values)}`, args: [] }),
    act: (actions) => send("POST", `/${sessionId}/actions`, { actions }),
    async close() {
      await send("DELETE", `/${sessionId}`);
      await end(program);
    },
  };
}

export async function openFirefox(
  env: NodeJS.ProcessEnv,
  profile: string,
  settings: Record<string, boolean | number>,
): Promise<Driver> {
  const lines = Object.entries(settings).map(([name, value]) => `user_pref("${name}", ${value});`);
  // Firefox reads this file when it starts, so it has to be written before.
  writeFileSync(join(profile, "user.js"), lines.join("\n"));
  const port = await findPort();
  const options = ["--profile", profile, `--remote-debugging-port=${port}`];
  const program = start("firefox-esr", options, { env, stdio: "ignore" });
  // Each attempt needs a socket of its own, since one that failed can't be opened again. `once`
  // rejects when the socket reports an error, which leads to the next attempt.
  const socket = await keepTrying(async () => {
    const candidate = new WebSocket(`ws://127.0.0.1:${port}/session`);
    await once(candidate, "open");
    return candidate;
  });
  let id = 0;
  // The next message to arrive is taken for the answer, so each command has to be awaited before
  // another is sent.
  const send = async (method: string, params: object) => {
    id += 1;
    socket.send(JSON.stringify({ id, method, params }));
    const [data] = await once(socket, "message");
    const { type, message, result } = JSON.parse(String(data));
    if (type === "error") {
      throw new Error(message);
    }
    return result;
  };
  await send("session.new", { capabilities: {} });
  const { contexts } = await send("browsingContext.getTree", {});
  const [{ context }] = contexts;
  return {
    goTo: (url) => send("browsingContext.navigate", { context, url, wait: "complete" }),
    async run(work, ...values) {
      // Through JSON the result comes back as one string, not in the protocol's own description of
      // values. Undefined has no JSON, so it becomes null.
      const expression = `(async () => JSON.stringify((await ${write(work, values)}) ?? null))()`;
      const options = { target: { context }, awaitPromise: true };
      const { result, exceptionDetails } = await send("script.evaluate", { expression, ...options });
      // A function that throws in the page is no error of the protocol: the command succeeds and
      // carries the exception.
      if (exceptionDetails) {
        throw new Error(exceptionDetails.text);
      }
      return JSON.parse(result.value);
    },
    act: (actions) => send("input.performActions", { context, actions }),
    async close() {
      socket.close();
      await end(program);
    },
  };
}
