/** What the live connection is told that it runs on. A browser's socket can't carry headers of its own. */
export const socketPlatform: "android" | "web" = "android";
