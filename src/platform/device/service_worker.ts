export async function registerServiceWorker(_assets: readonly unknown[]): Promise<void> {}
