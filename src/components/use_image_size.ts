import { useEffect, useState } from "react";
import { Image } from "react-native";
import type { Size } from "@/model/files/image_size";

/** What was measured once is known when a row scrolls back into view, so that it does not jump again. */
const measured = new Map<string, Size>();

interface Measure {
  location: string;
  /** Absent when there is no picture. */
  size?: Size;
}

/** A picture's own size: the one that is known of it, or else what its copy measures. */
export function useImageSize(
  location = "",
  { width = 0, height = 0 }: Partial<Size> = {},
): { size?: Size; hasFailed: boolean } {
  const [latest, setLatest] = useState<Measure>();
  const isMeasured = latest?.location === location;
  const size = width && height ? { width, height } : isMeasured ? latest.size : measured.get(location);
  const mustMeasure = location !== "" && !size && !isMeasured;
  useEffect(() => {
    if (!mustMeasure) {
      return;
    }
    const store = (width: number, height: number) => {
      const size = width && height ? { width, height } : undefined;
      if (size) {
        measured.set(location, size);
      }
      setLatest({ location, size });
    };
    Image.getSize(location, store, () => store(0, 0));
  }, [location, mustMeasure]);
  return { size, hasFailed: isMeasured && !size };
}
