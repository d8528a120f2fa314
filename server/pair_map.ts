/** Values that belong to a pair, such as the membership of a channel and a user, found from both sides. */
export class PairMap<Value> {
  private readonly rows = new Map<string, Map<string, Value>>();
  private readonly columns = new Map<string, Map<string, Value>>();

  get(row: string, column: string): Value | undefined {
    return this.rows.get(row)?.get(column);
  }

  set(row: string, column: string, value: Value): void {
    line(this.rows, row).set(column, value);
    line(this.columns, column).set(row, value);
  }

  delete(row: string, column: string): void {
    this.rows.get(row)?.delete(column);
    this.columns.get(column)?.delete(row);
  }

  inRow(row: string): ReadonlyMap<string, Value> {
    return this.rows.get(row) ?? new Map();
  }

  inColumn(column: string): ReadonlyMap<string, Value> {
    return this.columns.get(column) ?? new Map();
  }
}

function line<Value>(lines: Map<string, Map<string, Value>>, key: string): Map<string, Value> {
  let found = lines.get(key);
  if (!found) {
    found = new Map();
    lines.set(key, found);
  }
  return found;
}
