import { canOpen, openUrl } from "@/platform/device/urls";

const SCHEMES = ["http", "https", "mailto"];

/** Shows a page that the app or the server's settings name. Tells whether it is one. */
export async function openWebPage(url: string): Promise<boolean> {
  const isPage = await canOpen(url, SCHEMES);
  if (isPage) {
    await openUrl(url);
  }
  return isPage;
}
