import { useEffect, useState } from "react";
import { isOwnServer } from "@/client/download_headers";
import { countEmptyings } from "@/client/file_cache";
import { ImageDownloadCache } from "@/client/image_cache";
import { spreadPause } from "@/platform/network/retry_pause";

/** Where pictures were found last, so that a row that scrolls back into view shows its pictures at once. */
const locations = new Map<string, string>();
const MOST_LOCATIONS = 2000;
let emptyings = countEmptyings();

/**
 * A picture of the server that can't be loaded is asked for again while it is on screen, each time after twice the
 * pause. Others may only forbid that their pictures are kept, and show all the same.
 */
const FIRST_PAUSE_MS = 5000;
const LONGEST_PAUSE_MS = 80_000;

/** The place of a picture that has been shown before. */
export function recallImage(url: string): string | undefined {
  if (emptyings !== countEmptyings()) {
    emptyings = countEmptyings();
    locations.clear();
  }
  return locations.get(url);
}

function remember(url: string, location: string): void {
  locations.delete(url);
  locations.set(url, location);
  const [oldest] = locations.keys();
  if (locations.size > MOST_LOCATIONS && oldest) {
    locations.delete(oldest);
  }
}

/** The local copy of a picture of the server, once there is one. A failed download gives the address itself. */
export function useCachedImage(url: string | undefined, fileName = ""): string | undefined {
  const [found, setFound] = useState({ url: "", location: "" });
  useEffect(() => {
    if (!url || recallImage(url)) {
      return;
    }
    let isWanted = true;
    let retry: ReturnType<typeof setTimeout> | undefined;
    const load = async (pauseMs: number) => {
      const copy = await ImageDownloadCache.cache(fileName, url);
      if (copy) {
        remember(url, copy);
      }
      if (!isWanted) {
        return;
      }
      const location = copy ?? url;
      setFound((last) => (last.url === url && last.location === location ? last : { url, location }));
      if (!copy && pauseMs <= LONGEST_PAUSE_MS && isOwnServer(url)) {
        retry = setTimeout(load, spreadPause(pauseMs), pauseMs * 2);
      }
    };
    void load(FIRST_PAUSE_MS);
    return () => {
      isWanted = false;
      clearTimeout(retry);
    };
  }, [url, fileName]);
  if (!url) {
    return undefined;
  }
  return found.url === url ? found.location : recallImage(url);
}

/** Prefers the copy that this device has sent, as long as it has it. */
export function useFileImage(
  localPath: string | undefined,
  url: string | undefined,
  fileName?: string,
): string | undefined {
  const ownCopy = useCachedImage(localPath);
  const isGone = ownCopy === localPath;
  const copy = useCachedImage(isGone ? url : undefined, fileName);
  return isGone ? copy : ownCopy;
}
