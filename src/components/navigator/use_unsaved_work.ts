import { useEffect, useEffectEvent, useRef } from "react";
import { keepForm } from "@/actions/session/left_forms";
import { Alert, type AlertButton, alerts } from "@/components/alert_host/alert";
import { openScreens } from "@/components/navigator/navigator";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { askBeforeLeaving } from "@/platform/device/leave_guard";

interface UnsavedWork {
  /** Whether there is something to lose. */
  hasUnsavedWork: () => boolean;
  /** What would be lost. */
  getWritten: () => readonly string[];
  /** Whoever leaves by then has saved it, and isn't asked. */
  isSaving: boolean;
  close: () => void;
  /** Unless it can't be saved as it stands. */
  save?: AlertButton;
}

/**
 * Keeps what somebody has written on this screen until they leave it themselves, and asks them before it is lost. Returns
 * the way out, for the screen's own buttons; the back key takes it, too.
 */
export function useUnsavedWork({
  hasUnsavedWork,
  getWritten,
  isSaving,
  close,
  save,
}: UnsavedWork): () => void {
  const dispatch = useDispatch();
  const { componentId } = useScreen();
  const question = useRef<number>(undefined);
  const latest = useEffectEvent(hasUnsavedWork);
  useEffect(() => askBeforeLeaving(() => latest()), []);
  const findTitle = () => openScreens.get().find(({ id }) => id === componentId)?.title ?? "";
  useAppEvent("save_forms", () => {
    const written = getWritten().join("\n").trim();
    if (written && hasUnsavedWork()) {
      dispatch(keepForm({ title: findTitle(), written }));
    }
  });
  const leave = () => {
    if (isSaving || !hasUnsavedWork()) {
      close();
    } else if (!alerts.get().some(({ id }) => id === question.current)) {
      question.current = Alert.alert(findTitle(), "", [
        { text: { id: "mobile.post.cancel", defaultMessage: "Cancel" }, style: "cancel" },
        {
          text: { id: "mobile.share_extension.error_close", defaultMessage: "Close" },
          style: "destructive",
          onPress: close,
        },
        ...(save ? [save] : []),
      ]);
    }
  };
  useScreenEvents({ hasUnsavedWork, backPress: leave });
  return leave;
}
