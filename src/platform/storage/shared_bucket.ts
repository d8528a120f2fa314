/**
 * What the app shares with its extensions where those run in processes of their own. Here everything runs in
 * one, so nothing is kept and every read finds nothing.
 */
export const SharedBucket = {
  setPreference: async (_name: string, _value: string): Promise<void> => {},
  getPreference: async (_name: string): Promise<string | undefined> => undefined,
  removePreference: async (_name: string): Promise<void> => {},
  writeToFile: async (_name: string, _text: string): Promise<void> => {},
  readFromFile: async (_name: string): Promise<string | undefined> => undefined,
  removeFile: async (_name: string): Promise<void> => {},
};
