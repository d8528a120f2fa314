import { ClientError, invalidResponse } from "@/client/client_error";
import { type RestResponse, restClient } from "@/client/rest_client";
import type { HttpRequestOptions } from "@/platform/network/http";
import { buildQueryString, type QueryValue } from "@/utils/query_string";

export const PER_PAGE_DEFAULT = 60;

export type Query = Readonly<Record<string, QueryValue>>;
type Method = "get" | "post" | "put" | "delete";

const LEADS_ELSEWHERE = /[/?#%\\\s]/g;
const HAS_DOT_SEGMENT = /\/\.{1,2}(\/|$)/;

/** Names in a route come from people and links: none of them may lead to another route. */
export function path(texts: TemplateStringsArray, ...segments: string[]): string {
  const escaped = segments.map((segment) => `${segment}`.replace(LEADS_ELSEWHERE, encodeURIComponent));
  return String.raw({ raw: texts }, ...escaped);
}

/**
 * `route` follows the REST base; a form goes out as it is, everything else as JSON. Unless it has a signal of its
 * own, the request ends with the session.
 */
export async function exchange<T>(
  method: Method,
  route: string,
  body?: unknown,
  signal?: AbortSignal,
): Promise<RestResponse<T>> {
  const url = restClient.getBaseRoute() + route;
  if (HAS_DOT_SEGMENT.test(route.split("?", 1).join())) {
    throw new ClientError(restClient.url, { message: "Not a name that the server can know.", url });
  }
  const options: HttpRequestOptions = { method, signal };
  if (body !== undefined) {
    options.body = body instanceof FormData ? body : JSON.stringify(body);
  }
  const answer = await restClient.doFetchWithResponse<T>(url, options);
  // Only to a mere change there may be nothing to say.
  if (answer.data === null && (method === "get" || method === "post")) {
    throw invalidResponse(restClient.url, url);
  }
  return answer;
}

async function send<T>(method: Method, route: string, body?: unknown, signal?: AbortSignal): Promise<T> {
  const { data } = await exchange<T>(method, route, body, signal);
  return data;
}

let asked = 0;
let open = 0;
/** By address, the number of the latest question that has been answered. */
const answered = new Map<string, number>();

/** Of two answers to the same question the older may come last, and only another question helps then. */
export async function get<T = unknown>(route: string, query: Query = {}): Promise<T> {
  const address = route + buildQueryString(query);
  asked += 1;
  const number = asked;
  open += 1;
  try {
    const answer = await send<T>("get", address);
    if (number < (answered.get(address) ?? 0)) {
      return await get(route, query);
    }
    answered.set(address, number);
    return answer;
  } finally {
    open -= 1;
    if (open === 0) {
      answered.clear();
    }
  }
}

export const post = <T = unknown>(route: string, body?: unknown, signal?: AbortSignal) =>
  send<T>("post", route, body, signal);

/** What the server knows of those on the list. About nobody it isn't asked. */
export const askAbout = async <T>(route: string, names: readonly string[]): Promise<T[]> =>
  names.length > 0 ? post<T[]>(route, names) : [];

export const put = <T = unknown>(route: string, body?: unknown) => send<T>("put", route, body);

export const remove = <T = unknown>(route: string, body?: unknown) => send<T>("delete", route, body);

type FormPart = string | Blob;

/** No Content-Type is set with a form: only the system knows the boundary that it will write. */
export function form(parts: Readonly<Record<string, FormPart>>): FormData {
  const data = new FormData();
  for (const [name, part] of Object.entries(parts)) {
    data.append(name, part);
  }
  return data;
}

/** Left out of the query when it is empty, zero or false. */
export const ifSet = <T extends QueryValue>(value: T): T | undefined => value || undefined;
