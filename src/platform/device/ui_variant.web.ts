/**
 * Layout choices match the phone's variant, while the platform name differs.
 */
export const isIOS: boolean = false;

export const socketPlatform: "android" | "web" = "web";
