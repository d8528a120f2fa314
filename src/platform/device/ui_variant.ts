/** Layout, wording and choices between phone systems follow the Android variant, in the browser too. */
export const isIOS: boolean = false;

/** The platform name that the websocket client is given; a browser socket cannot carry request headers. */
export const socketPlatform: "android" | "web" = "android";
