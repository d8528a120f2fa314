/**
 * Finds what a mention names. A sign at the end may belong to the name or follow it in the sentence, so it is dropped
 * only when nothing has the whole name.
 */
export function findByName<Named>(
  written: string,
  signs: string,
  find: (name: string) => Named | undefined,
): Named | undefined {
  let name = written;
  while (name) {
    const found = find(name);
    if (found !== undefined || !signs.includes(name.slice(-1))) {
      return found;
    }
    name = name.slice(0, -1);
  }
  return undefined;
}
