/** Texts in a row, which all open pages of the app share. */
export interface TextLog {
  /** `end` stands for the last text. */
  read(): Promise<{ texts: string[]; end: number }>;
  /**
   * Goes on after the text that `end` stands for, and answers with the new end. When others have written since, it
   * answers with nothing, and the texts don't count. Urgent ones are handed over before the page can be gone.
   */
  append(texts: readonly string[], end: number, isUrgent?: boolean): Promise<number | undefined>;
  /** Puts the texts in the place of all that are there; with an `end`, only if others have written nothing since. */
  replace(texts: readonly string[], end?: number): Promise<number | undefined>;
}
