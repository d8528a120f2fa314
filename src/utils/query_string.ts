export type QueryValue = string | number | boolean | null | undefined;

/** A key whose value is undefined is left out. */
export function buildQueryString(parameters: Readonly<Record<string, QueryValue>>): string {
  const pairs = Object.entries(parameters)
    .filter(([, value]) => value !== undefined)
    // Half an emoji, as a text box can give while one is deleted, cannot be encoded.
    .map(
      ([key, value]) => `${key}=${encodeURIComponent(String(value).replace(/[\ud800-\udfff]/gu, "\uFFFD"))}`,
    );
  return pairs.length > 0 ? `?${pairs.join("&")}` : "";
}
