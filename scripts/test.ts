import { spawn } from "node:child_process";
import { mkdirSync, readFileSync, rmSync } from "node:fs";
import { requireChromium } from "./chromium.ts";

interface Step {
  name: string;
  command: string[];
  /** The step's own count of its tests, once it has run. */
  count?: () => Count;
}

interface Count {
  passed: number;
  failed: number;
  skipped: number;
}

const UNIT_REPORT = ".cache/unit.json";
const PHONE_REPORT = ".cache/phone.json";
const BROWSER_REPORT = ".cache/browser.json";

const countIn = (path: string) => (): Count => {
  const report = JSON.parse(readFileSync(path, "utf8"));
  return { passed: report.numPassedTests, failed: report.numFailedTests, skipped: report.numPendingTests };
};

const vitest = (report: string, ...options: string[]): Pick<Step, "command" | "count"> => ({
  command: ["vitest", "run", ...options, "--reporter=dot", "--reporter=json", `--outputFile.json=${report}`],
  count: countIn(report),
});

function browserCount(): Count {
  const { stats } = JSON.parse(readFileSync(BROWSER_REPORT, "utf8"));
  return { passed: stats.expected + stats.flaky, failed: stats.unexpected, skipped: stats.skipped };
}

const STEPS: Record<string, Step> = {
  web: { name: "types, web", command: ["tsc", "--noEmit"] },
  android: { name: "types, Android", command: ["tsc", "--noEmit", "-p", "tsconfig.android.json"] },
  lint: { name: "lint", command: ["biome", "check", "."] },
  unit: { name: "unit tests", ...vitest(UNIT_REPORT) },
  build: { name: "web build", command: ["tsx", "scripts/build_web.ts"] },
  browser: { name: "browser tests", command: ["playwright", "test"], count: browserCount },
  phone: { name: "phone tests", ...vitest(PHONE_REPORT, "--config=phone/vitest.config.ts") },
};

interface Outcome {
  name: string;
  ok: boolean;
  seconds: number;
  count?: Count;
}

function run({ name, command, count }: Step): Promise<Outcome> {
  const started = performance.now();
  return new Promise((resolve) => {
    let output = "";
    const child = spawn("npx", ["--no-install", ...command], { env: { ...process.env, FORCE_COLOR: "0" } });
    child.stdout.on("data", (data) => {
      output += data;
    });
    child.stderr.on("data", (data) => {
      output += data;
    });
    child.on("close", (code) => {
      const ok = code === 0;
      const seconds = (performance.now() - started) / 1000;
      console.log(`${ok ? "ok    " : "FAILED"} ${name} (${seconds.toFixed(1)} s)`);
      if (!ok) {
        console.log(output);
      }
      let counted: Count | undefined;
      try {
        counted = count?.();
      } catch {
        counted = undefined;
      }
      resolve({ name, ok, seconds, count: counted });
    });
  });
}

rmSync(".cache", { recursive: true, force: true });
mkdirSync(".cache", { recursive: true });
process.env.CHROMIUM_PATH = requireChromium();

const checks = [STEPS.web, STEPS.android, STEPS.lint, STEPS.unit, STEPS.build].filter(
  (step) => step !== undefined,
);
const outcomes = await Promise.all(checks.map(run));
const built = outcomes.at(-1)?.ok;
const last = [STEPS.phone, built ? STEPS.browser : undefined].filter((step) => step !== undefined);
outcomes.push(...(await Promise.all(last.map(run))));

const total = { passed: 0, failed: 0, skipped: 0 };
for (const { count } of outcomes) {
  total.passed += count?.passed ?? 0;
  total.failed += count?.failed ?? 0;
  total.skipped += count?.skipped ?? 0;
}
const failed = outcomes.filter(({ ok }) => !ok).map(({ name }) => name);
console.log(
  failed.length === 0
    ? "\nEverything passed."
    : `\nFailed: ${failed.join(", ")}.${built ? "" : " The browser tests did not run."}`,
);
console.log(
  `${total.passed} passed, ${total.failed} failed${total.skipped > 0 ? `, ${total.skipped} skipped` : ""}`,
);
process.exit(failed.length === 0 ? 0 : 1);
