import { clearSharedPayloads, getResolvedSharedPayloadsAsync, getSharedPayloads } from "expo-sharing";
import { addAppStateListener } from "../device/app_state";
import { pathOf } from "./native_paths";
import type { SharedItem } from "./types/share_bridge";

const describeItems = () => JSON.stringify(getSharedPayloads());

/** What was last asked for, by which a new share is told from one that is open already. */
let taken = "";

/** How the main activity puts a text among the files that it came with. */
const TEXT = "text:";

async function takeItems(): Promise<SharedItem[]> {
  taken = describeItems();
  // To ask for more about a web address would fetch it.
  const address = getSharedPayloads().find(({ shareType }) => shareType === "url");
  if (address) {
    return [{ text: address.value }];
  }
  const items = await getResolvedSharedPayloadsAsync();
  return items.map(({ contentUri, contentMimeType, value }) => {
    if (!contentUri) {
      return { text: value };
    }
    return value.startsWith(TEXT)
      ? { text: decodeURIComponent(value.slice(TEXT.length)) }
      : { path: pathOf(contentUri), type: contentMimeType ?? "" };
  });
}

const hasItems = () => getSharedPayloads().length > 0;

/** What other apps share into this one. */
export const shareBridge = {
  /** Whether there is something to share. */
  isOpened: async (): Promise<boolean> => hasItems(),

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
