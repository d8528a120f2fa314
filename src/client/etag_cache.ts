import { type HttpRequestOptions, type HttpResponse, request } from "@/platform/network/http";

const answers = new Map<string, { etag: string; response: HttpResponse }>();

/** Asks only for what has changed since the last answer. Takes "GET" in capitals alone, as an opt-in. */
export async function fetchEtag(url: string, options: HttpRequestOptions = {}): Promise<HttpResponse> {
  if ((options.method ?? "GET") !== "GET") {
    return request(url, options);
  }

  const known = answers.get(url);
  const headers = known ? { ...options.headers, "If-None-Match": known.etag } : options.headers;
  const response = await request(url, { ...options, headers });
  if (known && response.status === 304) {
    return known.response;
  }

  const etag = response.headers.get("Etag");
  if (response.status === 200 && etag) {
    answers.set(url, { etag, response });
  }
  return response;
}
