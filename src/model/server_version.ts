import { isOlderVersion } from "@/model/client_upgrade";
import { BuildConfig } from "@/platform/build_config";

/** Servers append their build to the version, as in "5.18.0.5.18.0.abc.false". */
const LEADING_VERSION = /^[0-9]*.[0-9]*.[0-9]*(-[a-zA-Z0-9.-]*)?/;

/** Whether this app no longer works with the server. */
export function isServerTooOld(version: string): boolean {
  try {
    return isOlderVersion(LEADING_VERSION.exec(version)?.[0] ?? "", BuildConfig.MinServerVersion);
  } catch {
    return false;
  }
}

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
