/**
 * Resolves at once and registers nothing; a phone app has no service worker.
 */
export async function registerServiceWorker(): Promise<void> {}
