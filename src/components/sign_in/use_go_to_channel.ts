import { scheduleExpiredNotification } from "@/actions/session/session";
import { LoadTimeCounters } from "@/client/analytics";
import { Navigator } from "@/components/navigator/navigator";
import { useDispatch } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { Telemetry } from "@/utils/telemetry";

/** Leaves the sign-in behind and opens the app. */
export function useGoToChannel(): () => void {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  return () => {
    // A start that went through the sign-in says nothing about how quick the app is.
    Telemetry.remove(["start:overall"]);
    LoadTimeCounters.initialLoad = Date.now();
    dispatch(scheduleExpiredNotification(formatter));
    void Navigator.resetTo({
      screen: "Channel",
      navigatorStyle: { barHidden: true, screenBackgroundColor: "transparent" },
    });
  };
}
