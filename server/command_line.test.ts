/*
 * Starts main.ts as a process of its own with various arguments and checks the exit status and
 * that the output is a single line containing the expected words.
 */
import { spawn } from "node:child_process";
import { fileURLToPath } from "node:url";
import { expect, test } from "vitest";
import { startServer } from "./start";

const MAIN = fileURLToPath(new URL("main.ts", import.meta.url));

async function start(args: string[]) {
  const command = spawn(process.execPath, ["--import", "tsx", MAIN, ...args]);
  let text = "";
  // Both streams go into one text, so a stray line on either would break the expectation of one
  // line.
  for (const stream of [command.stdout, command.stderr]) {
    stream.on("data", (data) => {
      text += data;
    });
  }
  // "close" waits until the streams have ended; at "exit" some output could still be on its way.
  const status = await new Promise((resolve) => command.on("close", resolve));
  return { status, lines: text.trimEnd().split("\n") };
}

test("whoever starts the server wrongly gets one line that helps", async () => {
  // Port 0 lets the system pick a free port, which the last case then finds occupied. The server
  // must therefore run until all commands have ended.
  const running = await startServer({ port: 0 });
  const cases: [string[], number, string][] = [
    [["--help"], 0, "--port"],
    [["--nonsense"], 1, "--nonsense"],
    [["--port", "abc"], 1, "not a port"],
    [["--seed", "foo"], 1, "demo or large"],
    [["--config", "EnableSmal=true"], 1, "no setting"],
    [["--app-origin", "localhost:8080"], 1, "not an address"],
    [["--port", `${running.port}`], 1, "in use"],
  ];
  const outcomes = await Promise.all(cases.map(([args]) => start(args)));
  await running.close();
  for (const [index, [, status, text]] of cases.entries()) {
    expect(outcomes[index]).toEqual({ status, lines: [expect.stringContaining(text)] });
  }
});
