/** A few short texts by name, which all open pages of the app share. */
export interface NoteStore {
  read(): Promise<Map<string, string>>;
  /** Is done at once, though the app may be gone the next moment. Undefined removes the text. */
  write(name: string, text: string | undefined): Promise<void>;
  /** Calls back when another page has written. */
  addListener(listener: (name: string, text: string | undefined) => void): void;
}
