/** Minutes that the device's clock is ahead of UTC at that instant. */
export function deviceOffsetEast(atMs: number): number {
  return -new Date(atMs).getTimezoneOffset();
}
