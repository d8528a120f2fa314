import { connectivityOptions } from "@/client/transport";
import { Vadivi4 } from "@/client/vadivi4";
import { request } from "@/platform/network/http";

const PING_TIMEOUT_MS = 3000;

interface ConnectionState {
  hasInternet: boolean;
  serverReachable: boolean;
}

/** Any answer will do. Nobody's session is at stake, so the request carries none. */
async function isServerReachable(): Promise<boolean> {
  const base = Vadivi4.getBaseRoute();
  if (!base.startsWith("http")) {
    return false;
  }
  const url = `${base}/system/ping?time=${Date.now()}`;
  return request(url, {
    ...connectivityOptions(),
    timeout: PING_TIMEOUT_MS,
    credentials: "omit",
    mode: "no-cors",
  }).then(
    () => true,
    () => false,
  );
}

export async function checkConnection(hasInternet: boolean): Promise<ConnectionState> {
  return { hasInternet, serverReachable: hasInternet && (await isServerReachable()) };
}
