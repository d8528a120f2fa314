/** The entry whose two measures lie nearest those of the target. */
export function getNearestPoint<Measure extends string, Entry extends { [Name in Measure]?: number }>(
  target: Readonly<Record<Measure, number>>,
  entries: readonly Entry[],
  first: Measure,
  second: Measure,
): Entry | undefined {
  const distance = (entry: Entry) =>
    Math.hypot((entry[first] ?? 0) - target[first], (entry[second] ?? 0) - target[second]);
  return entries.reduce<Entry | undefined>(
    (nearest, entry) => (nearest && distance(nearest) <= distance(entry) ? nearest : entry),
    undefined,
  );
}
