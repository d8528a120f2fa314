/** Whoever serves the page can name another server in it, without building the app anew. */
function readPageSetting(): string | undefined {
  return globalThis.document?.querySelector<HTMLMetaElement>('meta[name="server-url"]')?.content;
}

export const defaultServerUrl: string =
  readPageSetting() ||
  process.env.EXPO_PUBLIC_SERVER_URL ||
  globalThis.location?.origin ||
  "http://localhost:8065";
