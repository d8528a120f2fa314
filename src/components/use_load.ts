import { useRef, useState } from "react";

type LoadStatus = "loading" | "loaded" | "failed";

/**
 * Loads what a screen shows, and tells how that stands by the screen's own questions: others may ask the same of
 * something else. What has been loaded once stays when it can't be loaded again.
 */
export function useLoad(load: () => Promise<boolean>): { status: LoadStatus; ask: () => Promise<void> } {
  const [status, setStatus] = useState<LoadStatus>("loading");
  const asked = useRef(0);
  const setUnlessLoaded = (next: LoadStatus) => setStatus((last) => (last === "loaded" ? last : next));
  const ask = async () => {
    asked.current += 1;
    const question = asked.current;
    setUnlessLoaded("loading");
    const isLoaded = await load();
    if (question === asked.current) {
      setUnlessLoaded(isLoaded ? "loaded" : "failed");
    }
  };
  return { status, ask };
}
