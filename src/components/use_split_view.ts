import { useEffect, useState } from "react";
import { isRunningInSplitView } from "@/platform/device_security";
import { addWindowSizeListener } from "@/platform/window_size";
import { DeviceTypes } from "@/state/constants/device";

/** Whether another app has taken part of a tablet's screen. */
export function useSplitView(): boolean {
  const [isSplit, setIsSplit] = useState(false);
  useEffect(() => {
    if (!DeviceTypes.IS_TABLET) {
      return;
    }
    let isMounted = true;
    const ask = async () => {
      const { isSplitView } = await isRunningInSplitView();
      if (isMounted) {
        setIsSplit(isSplitView);
      }
    };
    void ask();
    const stopListening = addWindowSizeListener(ask);
    return () => {
      isMounted = false;
      stopListening();
    };
  }, []);
  return isSplit;
}
