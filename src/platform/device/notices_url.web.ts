/** The build writes them beside the app. */
export const noticesUrl = `${globalThis.location?.origin}/notices.txt`;
