import { parseCookies } from "./cookie_text";

/** A page can read its own host's cookies, except those kept from scripts. */
export async function getCookies(origin: string): Promise<Map<string, string>> {
  if (!globalThis.document || new URL(origin).hostname !== location.hostname) {
    return new Map();
  }
  return parseCookies(document.cookie);
}

export async function clearCookies(): Promise<void> {
  for (const name of (await getCookies(location.origin)).keys()) {
    // biome-ignore lint/suspicious/noDocumentCookie: the cookie store of the browser needs a secure page
    document.cookie = `${name}=; path=/; max-age=0`;
  }
}
