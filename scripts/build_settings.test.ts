import { execFile } from "node:child_process";
import { mkdtemp, readFile, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { expect, test } from "vitest";

const MODULE = "src/platform/device/default_server_url.web.ts";

test("a build names the server that it was told, whatever an earlier one was told", async () => {
  const folder = await mkdtemp(join(tmpdir(), "build-"));
  const output = join(folder, "bundle.js");
  const options = ["--entry-file", MODULE, "--platform", "web", "--dev", "false", "--minify", "false"];
  for (const address of ["https://one.test", "https://two.test"]) {
    const env = {
      ...process.env,
      EXPO_OFFLINE: "1",
      EXPO_NO_TELEMETRY: "1",
      EXPO_PUBLIC_SERVER_URL: address,
    };
    await promisify(execFile)("npx", ["expo", "export:embed", ...options, "--bundle-output", output], {
      env,
    });
    // A bundle without such an address leaves `named` undefined, which fails the check.
    const [named] = /https:\/\/\w+\.test/.exec(await readFile(output, "utf8")) ?? [];
    expect(named).toBe(address);
  }
  await rm(folder, { recursive: true });
}, 120_000);
