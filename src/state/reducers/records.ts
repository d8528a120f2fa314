type RecordOf<Value> = Readonly<Record<string, Value>>;

/** Keys that came from other people may be the name of something that every object has. */
export function getOwn<Value>(record: RecordOf<Value>, key: string): Value | undefined {
  return Object.hasOwn(record, key) ? record[key] : undefined;
}

export function withEntry<Value>(
  record: Record<string, Value>,
  key: string,
  value: Value,
): Record<string, Value> {
  return Object.hasOwn(record, key) && record[key] === value ? record : { ...record, [key]: value };
}

/** Files each item under its key, a later one replacing an earlier one. */
export function withItems<Value>(
  record: Record<string, Value>,
  items: readonly Value[],
  keyOf: (item: Value) => string,
): Record<string, Value> {
  if (items.every((item) => getOwn(record, keyOf(item)) === item)) return record;
  return { ...record, ...Object.fromEntries(items.map((item) => [keyOf(item), item])) };
}

export function withoutKey<Value>(record: Record<string, Value>, key: string): Record<string, Value> {
  if (!Object.hasOwn(record, key)) return record;
  const { [key]: _removed, ...rest } = record;
  return rest;
}

/** Changes an entry that is there; one that isn't stays absent. */
export function updateEntry<Value>(
  record: Record<string, Value>,
  key: string,
  update: (value: Value) => Value,
): Record<string, Value> {
  const value = getOwn(record, key);
  return value === undefined ? record : withEntry(record, key, update(value));
}
