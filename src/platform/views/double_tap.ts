import { countInput } from "./inputs";

/** Only a browser lets us see a tap before it reaches what it hits. */
export const guardDoubleTaps = (): void => undefined;

/** Belongs to the view around everything. */
export const touchProps = { onTouchStart: countInput };
