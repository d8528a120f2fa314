/** The server's version text goes on after the three numbers, as in "5.12.0.5.12.0.abc.false". */
export function isMinimumServerVersion(version: string, major: number, minor = 0, dot = 0): boolean {
  const numbers = /^(\d+)(?:\.(\d+))?(?:\.(\d+))?/.exec(version);
  if (!numbers) {
    return false;
  }
  const wanted = [major, minor, dot];
  const found = wanted.map((_, index) => Number(numbers[index + 1] ?? 0));
  const different = wanted.findIndex((part, index) => part !== found[index]);
  return different === -1 || (found[different] ?? 0) > (wanted[different] ?? 0);
}
