import type { RecordPage } from "@/model/types/vendor";
import { withItems, withOnlyItems } from "@/state/reducers/records";

/** Some routes answer with a mere status where others send a list. */
export function readList<Item>(reply: Item[] | { status: string }): Item[] {
  return Array.isArray(reply) ? reply : [];
}

/** A first page replaces what is held, a later one adds to it. */
export function withPage<Value>(
  record: Record<string, Value>,
  { records, new_data }: RecordPage<Value>,
  keyOf: (item: Value) => string,
): Record<string, Value> {
  return new_data ? withOnlyItems(record, records, keyOf) : withItems(record, records, keyOf);
}
