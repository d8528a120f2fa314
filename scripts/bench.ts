/*
 * Runs the benchmarks in the folder beside it, one after the other. Names given as arguments
 * narrow the choice; without them, all files ending in .ts run, while the .tsx pages are passed
 * over. The rows are printed after each benchmark and once more at the end, as one line of JSON.
 */
import { setMaxListeners } from "node:events";
import { readdirSync } from "node:fs";
import { availableParallelism } from "node:os";

export interface BenchRow {
  name: string;
  value: number;
  unit: string;
  /** The most that we want to see. */
  goal?: number;
}

// All requests of a session wait for its end.
setMaxListeners(0);

const wanted = process.argv.slice(2);
const names = readdirSync(new URL("./bench/", import.meta.url))
  .filter((file) => file.endsWith(".ts"))
  .map((file) => file.slice(0, -3))
  .filter((name) => wanted.length === 0 || wanted.includes(name));

const rows: BenchRow[] = [];
for (const name of names) {
  // A module lists its exports in alphabetical order, and the first of them is run as the
  // benchmark.
  const [measure] = Object.values(
    (await import(`./bench/${name}.ts`)) as Record<string, () => Promise<BenchRow[]>>,
  );
  const measured = (await measure?.()) ?? [];
  rows.push(...measured);
  console.log(`\n${name}`);
  for (const row of measured) {
    const verdict =
      row.goal === undefined
        ? ""
        : `  (goal: ${Math.round(row.goal)}${row.value <= row.goal ? "" : ", missed"})`;
    console.log(
      `  ${row.name.padEnd(64)} ${row.value.toFixed(row.value < 10 ? 2 : 0).padStart(9)} ${row.unit}${verdict}`,
    );
  }
}
console.log(`\n${JSON.stringify({ node: process.version, cores: availableParallelism(), rows })}`);
process.exit(0);
