/**
 * Sends a report to one of the services beside the chat server that measure the app. Whether it arrives changes
 * nothing for the user, and says nothing about the chat server.
 */
export function sendReport(url: string, report: object, apiKey = ""): void {
  if (!url) {
    return;
  }
  const headers = { Accept: "application/json", "Content-Type": "application/json", "x-api-key": apiKey };
  fetch(url, { method: "POST", headers, body: JSON.stringify(report), credentials: "omit" }).catch(() => {});
}
