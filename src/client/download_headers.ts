import { Vadivi4 } from "@/client/vadivi4";

let siteUrl = "";

/** The address by which the server calls itself, which may differ from the one that was typed in. */
export function setSiteUrl(url: string): void {
  siteUrl = url;
}

export function getSiteUrl(): string {
  return siteUrl;
}

const originOf = (url: string) => (URL.canParse(url) ? new URL(url).origin : undefined);

export function isOwnServer(url: string): boolean {
  const origin = originOf(url);
  return origin !== undefined && [Vadivi4.getUrl(), siteUrl].map(originOf).includes(origin);
}

/** Messages name pictures anywhere: only the server itself may see the session. */
export function getDownloadHeaders(url: string): Record<string, string> {
  return isOwnServer(url)
    ? { Authorization: `Bearer ${Vadivi4.getToken()}`, "X-Requested-With": "XMLHttpRequest" }
    : {};
}
