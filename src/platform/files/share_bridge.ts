import { clearSharedPayloads, getResolvedSharedPayloadsAsync, getSharedPayloads } from "expo-sharing";
import { addAppStateListener } from "../device/app_state";
import { pathOf } from "./native_paths";
import type { SharedItem } from "./types/share_bridge";

const describeItems = () => JSON.stringify(getSharedPayloads());

/** What was last asked for, by which a new share is told from one that is open already. */
let taken = "";

async function takeItems(): Promise<SharedItem[]> {
  taken = describeItems();
  const texts = getSharedPayloads().filter(
    ({ shareType, value }) => shareType === "url" || (shareType === "text" && !value.startsWith("content:")),
  );
  // To ask for more about a web address would fetch it.
  if (texts.length > 0) {
    return texts.map(({ value }) => ({ type: "text/plain", value }));
  }
  const files = await getResolvedSharedPayloadsAsync();
  return files.map(({ contentUri, contentMimeType, value }) => ({
    type: contentMimeType ?? "",
    value: contentUri ? pathOf(contentUri) : value,
  }));
}

const hasItems = () => getSharedPayloads().length > 0;

/** What other apps share into this one. */
export const shareBridge = {
  /** Whether there is something to share. */
  isOpened: hasItems,

  data: takeItems,

  /** To be called once it was sent or given up. */
  async forget(): Promise<void> {
    taken = "";
    clearSharedPayloads();
  },

  /** Hears of what is shared while the app runs. */
  listen: (listener: () => void): (() => void) =>
    addAppStateListener((state) => {
      if (state === "active" && hasItems() && describeItems() !== taken) {
        listener();
      }
    }),
};
