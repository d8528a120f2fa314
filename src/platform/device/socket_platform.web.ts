/**
 * The browser's value, where the phone's variant says "android".
 */
export const socketPlatform: "android" | "web" = "web";
