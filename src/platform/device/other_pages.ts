/** The app on a phone is one process. */
export function tellOtherPages(_message: string): void {}

export function addPageMessageListener(_listener: (message: string) => void): () => void {
  return () => {};
}

export function tellOfUnsavedWork(_hasUnsavedWork: () => Promise<boolean>): void {}

/**
 * No other page exists that could hold unsaved work, so the answer is fixed.
 */
export const haveOtherPagesUnsavedWork = async (): Promise<boolean> => false;

/**
 * Starts the work at once, with nobody to wait for; its failure reaches the caller.
 */
export const takeTurn = (_name: string, work: () => Promise<void>): Promise<void> => work();

export const whenNobodyIsAt = async (_name: string): Promise<void> => {};
