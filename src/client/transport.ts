import { ClientError, invalidResponse, refusedByServer } from "@/client/client_error";
import { type RestResponse, restClient } from "@/client/rest_client";
import { BuildConfig } from "@/platform/build_config";
import { deviceInfo } from "@/platform/device/device_info";
import { getCachedConfig, getConfig } from "@/platform/device/managed_configuration";
import { type HttpRequestOptions, request } from "@/platform/network/http";
import { parseJson } from "@/utils/parse_json";

const DEFAULT_TIMEOUT_S = 30;
const CERTIFICATE_NEEDED = {
  id: "mobile.request.certificate_needed",
  defaultMessage: "You need to use a valid client certificate in order to connect to this Corvane server",
};

export async function configureFetch(): Promise<true> {
  await getConfig();
  restClient.setUserAgent(deviceInfo.userAgent);
  return true;
}

export function connectivityOptions(): HttpRequestOptions {
  const { useVPN, timeoutVPN } = getCachedConfig();
  return {
    waitsForConnectivity: useVPN === "true",
    timeoutIntervalForResource: Number.parseInt(timeoutVPN ?? "", 10) || DEFAULT_TIMEOUT_S,
  };
}

function ownOptions(options: HttpRequestOptions): HttpRequestOptions {
  const own = restClient.getOptions(options);
  return { ...own, headers: { ...own.headers, ...BuildConfig.CustomRequestHeaders } };
}

/** A server that has moved to https is asked there from now on. */
function followToHttps(url: string, answeredBy: string): void {
  if (url.startsWith("https")) {
    return;
  }
  const from = new URL(url);
  const to = new URL(answeredBy);
  if (restClient.url !== from.origin || from.host !== to.host || from.protocol === to.protocol) {
    return;
  }
  // Not through setUrl: it is the same server, and the session goes on.
  restClient.url = restClient.url.replace(from.protocol, to.protocol);
}

/** A gateway's page about the certificate of the server behind it is no reason to sign out: that is a 5xx. */
const asksForCertificate = (status: number, body: string) =>
  status >= 400 && status < 500 && body.includes("SSL certificate");

async function doFetchWithResponse<T>(url: string, options: HttpRequestOptions): Promise<RestResponse<T>> {
  const { url: serverUrl, sessionSignal } = restClient;
  const signal = options.signal ?? sessionSignal;
  const isOwn = restClient.isOwnUrl(url);
  const sent = { ...(isOwn ? ownOptions(options) : options), ...connectivityOptions(), signal };
  const response = await request(url, sent).catch(() => null);
  const body = await response?.text();
  if (!response || body === undefined || signal.aborted) {
    throw invalidResponse(serverUrl, url);
  }

  followToHttps(url, response.url);
  const data = parseJson(body);
  if (data === undefined && isOwn && asksForCertificate(response.status, body)) {
    const message = CERTIFICATE_NEEDED.defaultMessage;
    throw new ClientError(serverUrl, { message, intl: CERTIFICATE_NEEDED, status_code: 401, url });
  }
  if (data === undefined) {
    throw invalidResponse(serverUrl, url);
  }

  if (isOwn) {
    restClient.learnClusterId(response.headers);
    const token = response.headers.get("Token");
    if (token) {
      restClient.setToken(token);
    }
  }
  if (!response.ok) {
    throw refusedByServer(serverUrl, url, data);
  }
  return { response, headers: response.headers, data };
}

restClient.doFetchWithResponse = doFetchWithResponse;
configureFetch();
