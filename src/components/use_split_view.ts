/*
 * Asks the platform on mounting and again at each change of the window's size, and keeps the
 * answer as state. Away from tablets it never asks and stays false.
 */
import { useEffect, useState } from "react";
import { DeviceTypes } from "@/model/constants/device";
import { isRunningInSplitView } from "@/platform/device/device_security";
import { addWindowSizeListener } from "@/platform/views/window_size";

/** Whether another app has taken part of a tablet's screen. */
export function useSplitView(): boolean {
  const [isSplit, setIsSplit] = useState(false);
  useEffect(() => {
    if (!DeviceTypes.IS_TABLET) {
      return;
    }
    // An answer can come after unmounting; this flag has it dropped, since `stopListening` can't
    // call back a question already asked.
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
