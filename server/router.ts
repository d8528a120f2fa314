/*
 * Turns tables of keys such as "GET /channels/:channel" into routes and finds the one that fits a
 * request. `routes` and `publicRoutes` split the keys and mark whether a handler needs a session;
 * `createRouter` sorts the routes once and then tries them in that order. The finder returns the
 * route with its parameters and leaves calling the handler to its caller.
 */
import { badRequest } from "./api_error";
import type { ApiRequest, PublicRequest } from "./request";

/**
 * Takes the path apart at each ":name", so a handler that reads a parameter its path lacks doesn't
 * compile.
 */
type ParamNames<Path extends string> = Path extends `${string}:${infer Name}/${infer Rest}`
  ? Name | ParamNames<Rest>
  : Path extends `${string}:${infer Name}`
    ? Name
    : never;

/** What the path of "GET /channels/:channel/posts" holds: `{ channel: string }`. */
type Params<Path extends string> = { [Name in ParamNames<Path>]: string };

type Handler<Request> = (request: Request) => unknown;

interface Route {
  method: string;
  segments: string[];
  answer: { public: Handler<PublicRequest> } | { signedIn: Handler<ApiRequest> };
}

/** Routes for people with a session. In a path "me" is the session's user, and ":self" stands for nobody else. */
export function routes<Paths extends string>(
  table: {
    [Path in Paths]: Handler<ApiRequest<Params<Path>>>;
  },
): Route[] {
  return Object.entries(table).map(([key, handle]) => ({
    ...parseKey(key),
    answer: { signedIn: handle as Handler<ApiRequest> },
  }));
}

export function publicRoutes(table: Record<string, Handler<PublicRequest>>): Route[] {
  return Object.entries(table).map(([key, handle]) => ({ ...parseKey(key), answer: { public: handle } }));
}

function parseKey(key: string) {
  const [method = "", path = ""] = key.split(" ");
  return { method, segments: path.split("/") };
}

/** Puts literal segments before parameters: "/users/ids" wins over "/users/:user". */
function precedence(route: Route): string {
  // "~" sorts after small letters, digits, "-" and "_", so "/users/ids" comes before "/users/~".
  return route.segments.map((segment) => (segment.startsWith(":") ? "~" : segment)).join("/");
}

export function createRouter(table: Route[]) {
  const ordered = table.toSorted((a, b) => (precedence(a) < precedence(b) ? -1 : 1));

  return function findRoute(method: string, path: string) {
    // Split before decoding: "a%2Fb" stays one segment and reaches the handler as "a/b".
    const segments = path.split("/");
    for (const route of ordered) {
      if (route.method === method && route.segments.length === segments.length) {
        const params = matchSegments(route.segments, segments);
        if (params) {
          return { route, params };
        }
      }
    }
    return undefined;
  };
}

/**
 * Gives undefined when a literal segment differs, so the search goes on. A parameter accepts even
 * an empty segment, and one that can't be decoded ends the search with an error.
 */
function matchSegments(pattern: string[], segments: string[]): Record<string, string> | undefined {
  const params: Record<string, string> = {};
  for (const [index, expected] of pattern.entries()) {
    const actual = segments[index] ?? "";
    if (expected.startsWith(":")) {
      params[expected.slice(1)] = decodePath(actual);
    } else if (expected !== actual) {
      return undefined;
    }
  }
  return params;
}

export function decodePath(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    throw badRequest(`"${segment}" is not a valid part of a path.`);
  }
}
