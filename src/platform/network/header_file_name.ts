/**
 * For a form writer that sets the file name between double quotes: gives the plain name and, for servers that
 * know it, the name with its character set. Half an emoji, which has no encoding, becomes a question mark.
 */
export function encodeHeaderURIStringToUTF8(name: string): string {
  const encoded = encodeURIComponent(name.replace(/\p{Surrogate}/gu, "?"));
  return `${encoded}"; filename*="utf-8''${encoded}`;
}
