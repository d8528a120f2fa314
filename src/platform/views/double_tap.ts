/** Only a browser lets us see a tap before it reaches what it hits. */
export const guardDoubleTaps = (): void => undefined;
