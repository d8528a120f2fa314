/*
 * Asks the server about its state, settings and time zones and sends it client errors. These calls
 * lean on the shared restClient: ping updates the version it holds, and logClientError obeys its
 * logging switch.
 */
import { ClientError } from "@/client/client_error";
import { exchange, get, post } from "@/client/request";
import { restClient } from "@/client/rest_client";
import type { DataRetentionPolicy, ServerConfig } from "@/model/types/general";

export const systemRoutes = {
  /** Also the moment at which the client learns the server's version. */
  ping: async () => {
    // The current time in milliseconds makes the address differ between pings, so a cached answer
    // is not taken for a live one. exchange is used because the headers are needed too.
    const { data, headers } = await exchange<{ status: string }>("get", `/system/ping?time=${Date.now()}`);
    restClient.learnServerVersion(headers);
    return data;
  },
  logClientError: async (message: string, level = "ERROR") => {
    if (restClient.enableLogging) {
      return post("/logs", { message, level });
    }
    // With logging off nothing is sent. As the function is async, the caller gets this error as a
    // rejected promise.
    const url = `${restClient.getBaseRoute()}/logs`;
    throw new ClientError(restClient.url, { message: "Logging disabled.", url });
  },
  getClientConfigOld: () => get<ServerConfig>("/config/client", { format: "old" }),
  getTimezones: () => get<string[]>("/system/timezones"),
  getDataRetentionPolicy: () => get<DataRetentionPolicy>("/data_retention/policy"),
  // An empty address resolves to undefined without a request.
  getRedirectLocation: async (url: string) =>
    url ? get<{ location: string }>("/redirect_location", { url }) : undefined,
  getTranslations: (url: string) => restClient.doFetch<Record<string, string>>(url, { method: "get" }),
  webrtcToken: () => get("/webrtc/token"),
};
