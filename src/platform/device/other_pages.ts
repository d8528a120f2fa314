/** The app on a phone is one process. */
export function tellOtherPages(_message: string): void {}

export function addPageMessageListener(_listener: (message: string) => void): () => void {
  return () => {};
}

export const takeTurn = (_name: string, work: () => Promise<void>): Promise<void> => work();
