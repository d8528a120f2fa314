/*
 * Runs the project's checks as child processes and turns their results into one summary and exit
 * code. Type checks, lint, unit tests and the web build run side by side; then come the phone
 * tests and, if the build succeeded, the browser tests. Steps that count their tests leave a JSON
 * report in .cache, which is read once their process has closed. The folder is emptied at the
 * start, so an old report can't pass for a new one.
 */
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
  repeated?: string[];
}

const UNIT_REPORT = ".cache/unit.json";
const PHONE_REPORT = ".cache/phone.json";
const BROWSER_REPORT = ".cache/browser.json";

/**
 * Gives back a reader and not a count, because the report doesn't exist until the step has run.
 */
const countIn = (path: string) => (): Count => {
  const report = JSON.parse(readFileSync(path, "utf8"));
  return { passed: report.numPassedTests, failed: report.numFailedTests, skipped: report.numPendingTests };
};

const vitest = (report: string, ...options: string[]): Pick<Step, "command" | "count"> => ({
  command: ["vitest", "run", ...options, "--reporter=dot", "--reporter=json", `--outputFile.json=${report}`],
  count: countIn(report),
});

interface BrowserSuite {
  suites?: BrowserSuite[];
  specs: { file: string; line: number; title: string; tests: { results: unknown[] }[] }[];
}

function browserCount(): Count {
  const { stats, suites } = JSON.parse(readFileSync(BROWSER_REPORT, "utf8"));
  return {
    passed: stats.expected + stats.flaky,
    failed: stats.unexpected,
    skipped: stats.skipped,
    repeated: suites.flatMap(findRepeated),
  };
}

/** The tests that were run more than once, as a shared machine may stall. */
function findRepeated({ suites = [], specs }: BrowserSuite): string[] {
  const repeated = specs.filter(({ tests }) => tests.some(({ results }) => results.length > 1));
  // Suites nest, so the search goes down through them and returns one flat list.
  return [
    ...repeated.map(({ file, line, title }) => `${file}:${line} ${title}`),
    ...suites.flatMap(findRepeated),
  ];
}

const BUILD: Step = { name: "web build", command: ["tsx", "scripts/build_web.ts"] };
const CHECKS: Step[] = [
  { name: "types, web", command: ["tsc", "--noEmit"] },
  { name: "types, Android", command: ["tsc", "--noEmit", "-p", "tsconfig.android.json"] },
  { name: "lint", command: ["biome", "check", "."] },
  { name: "unit tests", ...vitest(UNIT_REPORT) },
  BUILD,
];
const PHONE: Step = { name: "phone tests", ...vitest(PHONE_REPORT, "--config=phone/vitest.config.ts") };
const BROWSER: Step = { name: "browser tests", command: ["playwright", "test"], count: browserCount };

/** Nothing when the step has ended before it could write its report. */
function readCount(count: Step["count"]): Count | undefined {
  try {
    return count?.();
  } catch {
    return undefined;
  }
}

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
    // With --no-install, npx fails on a missing tool and doesn't fetch it. Colours are off because
    // the output is collected as plain text.
    const child = spawn("npx", ["--no-install", ...command], { env: { ...process.env, FORCE_COLOR: "0" } });
    child.stdout.on("data", (data) => {
      output += data;
    });
    child.stderr.on("data", (data) => {
      output += data;
    });
    // Unlike "exit", "close" waits for the output streams to end, so `output` is whole when a
    // failure prints it. The promise resolves for a failed step too, so `Promise.all` still waits
    // for the others.
    child.on("close", (code) => {
      const ok = code === 0;
      const seconds = (performance.now() - started) / 1000;
      console.log(`${ok ? "ok    " : "FAILED"} ${name} (${seconds.toFixed(1)} s)`);
      if (!ok) {
        console.log(output);
      }
      resolve({ name, ok, seconds, count: readCount(count) });
    });
  });
}

rmSync(".cache", { recursive: true, force: true });
mkdirSync(".cache", { recursive: true });
// The steps get a copy of the environment when they are spawned, so this has to be set before the
// first round.
process.env.CHROMIUM_PATH = requireChromium();

const outcomes = await Promise.all(CHECKS.map(run));
/**
 * Only the build decides this: a lint error doesn't keep the browser tests from running.
 */
const isBuilt = outcomes.some(({ name, ok }) => name === BUILD.name && ok);
outcomes.push(...(await Promise.all([PHONE, ...(isBuilt ? [BROWSER] : [])].map(run))));

const total = { passed: 0, failed: 0, skipped: 0 };
for (const { count } of outcomes) {
  // Steps without tests, or without a readable report, add nothing to the totals. Whether the run
  // failed depends on exit codes, not on these sums.
  total.passed += count?.passed ?? 0;
  total.failed += count?.failed ?? 0;
  total.skipped += count?.skipped ?? 0;
}
const failed = outcomes.filter(({ ok }) => !ok).map(({ name }) => name);
console.log(
  failed.length === 0
    ? "\nEverything passed."
    : `\nFailed: ${failed.join(", ")}.${isBuilt ? "" : " The browser tests did not run."}`,
);
if (process.env.CI) {
  const repeated = outcomes.flatMap(({ count }) => count?.repeated ?? []);
  console.log(
    ["Tests that needed another try:", ...(repeated.length > 0 ? repeated : ["none"])].join("\n  "),
  );
}
console.log(
  `${total.passed} passed, ${total.failed} failed${total.skipped > 0 ? `, ${total.skipped} skipped` : ""}`,
);
process.exit(failed.length === 0 ? 0 : 1);
