import { useSyncExternalStore } from "react";
import { downloads } from "@/client/transfers";

/** How much of a file has arrived, from 0 to 100; nothing while it is not on its way. */
export const useDownloadProgress = (path: string): number | undefined =>
  useSyncExternalStore(downloads.subscribe, () => downloads.getProgress(path));
