import type { IncomingHttpHeaders } from "node:http";

/** Only our own pages may let a visitor's cookies speak: the app's, and `appOrigin`, where it is being developed. */
export function isOwnPage({ origin, host }: IncomingHttpHeaders, appOrigin?: string): boolean {
  return !origin || origin === appOrigin || origin.replace(/^https?:\/\//, "") === host;
}

/** Pages of other origins may ask, too, but only with a token of their own. */
export function describeAccess(request: IncomingHttpHeaders, appOrigin?: string): Headers {
  const headers = new Headers({ Vary: "Origin, Accept-Encoding" });
  if (!request.origin) {
    return headers;
  }
  if (isOwnPage(request, appOrigin)) {
    headers.set("Access-Control-Allow-Origin", request.origin);
    headers.set("Access-Control-Allow-Credentials", "true");
  } else {
    headers.set("Access-Control-Allow-Origin", "*");
  }
  headers.set("Access-Control-Allow-Methods", "GET, POST, PUT, DELETE");
  headers.set(
    "Access-Control-Allow-Headers",
    "Authorization, X-Requested-With, X-CSRF-Token, Content-Type, Accept-Language",
  );
  headers.set("Access-Control-Expose-Headers", "Token, X-Version-Id, X-Cluster-Id, Content-Disposition");
  return headers;
}
