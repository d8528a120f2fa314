import type { SharedItem, SharePayload } from "./types/share_bridge";

/** No installed package receives what other apps share, so the app is never opened for it. */
export const shareBridge = {
  isOpened: false,
  data: async (): Promise<SharedItem[]> => [],
  close: async (_payload: SharePayload | null): Promise<void> => {},
};
