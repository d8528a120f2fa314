const POLICY = ["script-src 'self'", "object-src 'none'", "base-uri 'none'", "form-action 'self'"].join("; ");

/**
 * The page holds a session, so it runs no script but its own. Set from here because a development server
 * needs more, and because whoever serves the page may not set headers.
 */
if (globalThis.document && !__DEV__) {
  const meta = document.createElement("meta");
  meta.httpEquiv = "Content-Security-Policy";
  meta.content = POLICY;
  document.head.append(meta);
}
