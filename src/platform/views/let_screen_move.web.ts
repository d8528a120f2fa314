/** A hidden page draws nothing. */
const LONGEST_WAIT_MS = 100;

/** Waits for the next picture, between two steps that each take most of the time until then. */
export const letScreenMove = (): Promise<void> =>
  new Promise((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    setTimeout(resolve, LONGEST_WAIT_MS);
  });
