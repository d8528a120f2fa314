/** Links come from other people's messages: these would run code, read files or start parts of other apps. */
const FORBIDDEN = new Set([
  "about",
  "blob",
  "content",
  "data",
  "file",
  "filesystem",
  "intent",
  "javascript",
  "vbscript",
  "view-source",
]);

/** The address as the system will read it; nothing when it must not be opened. */
export function safeUrl(url: string): URL | undefined {
  if (!URL.canParse(url)) {
    return undefined;
  }
  const parsed = new URL(url);
  return FORBIDDEN.has(parsed.protocol.slice(0, -1)) ? undefined : parsed;
}
