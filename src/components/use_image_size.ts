import { useEffect, useState } from "react";
import { Image } from "react-native";
import type { Size } from "@/model/files/image_size";

/** What was measured once is known when a row scrolls back into view, so that it does not jump again. */
const measured = new Map<string, Size>();

/** A picture's own size: the one that is known of it, or else what its copy measures. */
export function useImageSize(
  location: string | undefined,
  known: Partial<Size> | undefined,
): { size?: Size; hasFailed: boolean } {
  const [failed, setFailed] = useState<string>();
  const [, setMeasured] = useState<string>();
  const { width, height } = known ?? {};
  const isKnown = Boolean(width && height);
  useEffect(() => {
    if (isKnown || !location || measured.has(location)) {
      return;
    }
    const fail = () => setFailed(location);
    const store = (width: number, height: number) => {
      if (width && height) {
        measured.set(location, { width, height });
        setMeasured(location);
      } else {
        fail();
      }
    };
    Image.getSize(location, store, fail);
  }, [location, isKnown]);
  if (width && height) {
    return { size: { width, height }, hasFailed: false };
  }
  return { size: measured.get(location ?? ""), hasFailed: location !== undefined && failed === location };
}
