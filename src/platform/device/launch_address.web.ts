const opened = globalThis.location ? new URL(location.href) : undefined;

/** The link by which the page was opened; nothing for the app's own address. */
export const launchLink = opened && opened.pathname !== "/" ? opened.href : undefined;

/** What the service worker hands to a page that it opens. */
export function launchParameter(name: "notification" | "share"): string | undefined {
  return opened?.searchParams.get(name) ?? undefined;
}

// A reload must not open the same link or share the same files again.
if (launchLink || launchParameter("notification") || launchParameter("share")) {
  history.replaceState(history.state, "", "/");
}
