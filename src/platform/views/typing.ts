/** On a phone the keyboard goes with the field that it belongs to. */
export const followTyping = (): void => undefined;

export const expectTyping = (): void => undefined;

/** Whether somebody goes on with what they had before them. */
export const isTypingOn = (): boolean => false;

/** Whether the app may choose by itself where the next keys go. */
export const mayTakeFocus = (): boolean => true;
