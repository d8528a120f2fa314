/** An installed app has all its files. */
export async function followNewBuild(): Promise<void> {}
