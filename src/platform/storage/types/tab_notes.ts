/** Short texts by name that only this tab goes on with when it is loaded again. */
export interface TabNotes {
  get(name: string): string | undefined;
  set(name: string, text: string): unknown;
  delete(name: string): unknown;
}
