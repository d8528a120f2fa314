import { canOpen, openUrl } from "@/platform/device/urls";

const SCHEMES = ["http", "https", "mailto"];

/** Shows a page that the app or the server's settings name, if it is one. */
export async function openWebPage(url: string): Promise<void> {
  if (await canOpen(url, SCHEMES)) {
    await openUrl(url);
  }
}
