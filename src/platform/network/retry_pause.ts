/**
 * How long to wait before the app tries again by itself, at the least as long as given. The random share keeps thousands of
 * clients from returning in the same instant when their server does.
 */
export const spreadPause = (leastMs: number): number => leastMs * (1 + Math.random());
