import { Vadivi4 } from "@/client/vadivi4";
import type { ServerConfig } from "@/model/types/general";

const HAS_PORT = /^\w+:\/\/[^/]*:\d+(\/|$)/;

/** The session token goes there: to any host that the server itself names, but no less safely than to the server. */
function mayConnectTo(url: string, serverUrl: string): boolean {
  const safe = ["https:", "wss:"];
  const schemes = serverUrl.startsWith("http:") ? [...safe, "http:", "ws:"] : safe;
  return URL.canParse(url) && schemes.includes(new URL(url).protocol);
}

function toSocketAddress(url: string, { WebsocketPort, WebsocketSecurePort }: ServerConfig): string {
  const address = new URL(url.replace(/^http/, "ws"));
  if (!HAS_PORT.test(url)) {
    address.port = (address.protocol === "wss:" ? WebsocketSecurePort : WebsocketPort) ?? "";
  }
  return address.href;
}

/** Where live events come from: an address of the server's own choice, or else that of its API. */
export function getWebSocketUrl(config: ServerConfig, platform: string, siteUrl = ""): string {
  const serverUrl = Vadivi4.getUrl();
  const chosen = [siteUrl, config.WebsocketURL ?? ""].find((url) => mayConnectTo(url, serverUrl));
  const url = chosen ?? serverUrl;
  // A phone's socket takes the address of the API as it is.
  const isPhone = platform === "android" || platform === "ios";
  const base = isPhone ? url : toSocketAddress(url, config);
  return `${base.replace(/\/+$/, "")}${Vadivi4.getUrlVersion()}/websocket`;
}
