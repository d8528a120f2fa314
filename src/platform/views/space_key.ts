/** The system itself presses what has the focus. */
export const pressBySpaceKey = (): void => undefined;
