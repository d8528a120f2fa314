/** The file layer speaks in plain paths; the phone's packages want addresses. */
export const uriOf = (path: string) =>
  path.startsWith("/") ? `file://${path.split("/").map(encodeURIComponent).join("/")}` : path;

export const pathOf = (uri: string) =>
  decodeURIComponent(uri.replace(/^file:(\/\/)?/, "")).replace(/\/$/, "");
