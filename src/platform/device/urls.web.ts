import { launchLink } from "./launch_address.web";
import { safeUrl } from "./safe_url";

interface LaunchQueue {
  setConsumer(consumer: (launch: { targetURL?: string }) => void): void;
}

declare global {
  interface Window {
    /** An installed app gets the links here that are opened while it runs. */
    readonly launchQueue?: LaunchQueue;
  }
}

const KEPT_LINK = "link";

export async function getLaunchUrl(): Promise<string | undefined> {
  return launchLink ?? globalThis.sessionStorage?.getItem(KEPT_LINK) ?? undefined;
}

/** Whoever loads the page anew before it has followed its link still gets there. */
export function keepLaunchUrl(url: string): void {
  if (url) {
    globalThis.sessionStorage?.setItem(KEPT_LINK, url);
  } else {
    globalThis.sessionStorage?.removeItem(KEPT_LINK);
  }
}

export function addUrlListener(listener: (url: string) => void): () => void {
  let isFirst = true;
  window.launchQueue?.setConsumer(({ targetURL }) => {
    // The queue begins with the launch itself.
    if (targetURL && !(isFirst && targetURL === launchLink)) {
      listener(targetURL);
    }
    isFirst = false;
  });
  return () => window.launchQueue?.setConsumer(() => {});
}

/** A page can't ask who would open an address, so only the schemes that messages may link to count. */
export async function canOpen(url: string, schemes: readonly string[]): Promise<boolean> {
  return schemes.includes(safeUrl(url)?.protocol.slice(0, -1) ?? "");
}

/** The opened page learns neither who opened it nor from where. */
export async function openUrl(url: string): Promise<void> {
  const address = safeUrl(url);
  if (!address) {
    throw new Error("This address cannot be opened");
  }
  const isPage = /^https?:$/.test(address.protocol);
  const link = document.createElement("a");
  Object.assign(link, {
    href: address.href,
    rel: "noopener noreferrer",
    target: isPage ? "_blank" : "_self",
  });
  link.click();
}
