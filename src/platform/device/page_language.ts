/** Reading a screen aloud follows the system's language. */
export function setPageLanguage(_locale: string): void {}
