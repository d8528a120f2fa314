import { useDispatch } from "react-redux";
import { scheduleExpiredNotification } from "@/actions/session/session";
import { LoadTimeCounters } from "@/client/analytics";
import { Navigator } from "@/components/navigator/navigator";
import { useFormatter } from "@/i18n/formatter_context";
import type { Dispatch } from "@/state/types/actions";
import { Telemetry } from "@/utils/telemetry";

/** Leaves the sign-in behind and opens the app. */
export function useGoToChannel(): () => void {
  const dispatch = useDispatch<Dispatch>();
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
