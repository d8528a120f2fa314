import { useEffect, useState } from "react";
import { alertError, describeError } from "@/components/alert_host/error_alerts";
import type { ShownError } from "@/components/error_label";
import { openScreens } from "@/components/navigator/navigator";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useUnsavedWork } from "@/components/navigator/use_unsaved_work";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import type { ReportedError } from "@/model/types/errors";
import { askBeforeLeaving } from "@/platform/device/leave_guard";
import { dismissKeyboard } from "@/platform/views/keyboard";

interface SaveButton {
  id: string;
  title: MessageDescriptor;
  isEnabled: boolean;
  /** Finds what the server would refuse. */
  check?: () => ShownError | undefined;
  save: () => Promise<ReportedError | undefined>;
  /** Called when all went well, or the user leaves. */
  close: () => void;
  /** Whether there is something to lose. */
  isChanged: () => boolean;
  /** What would be lost if it is refused after the user has closed the screen. */
  getWritten: () => readonly string[];
}

interface Saving {
  isSaving: boolean;
  /** Why it was not saved the last time. */
  error?: ShownError;
}

/**
 * Puts a button into the screen's bar that saves what the form holds. `leave` is for the button beside it that closes the
 * screen.
 */
export function useSaveButton({
  id,
  title,
  isEnabled,
  check,
  save,
  close,
  isChanged,
  getWritten,
}: SaveButton): Saving & { leave: () => void } {
  const { componentId, setButtons } = useScreen();
  const { formatMessage } = useFormatter();
  const [{ isSaving, error }, setSaving] = useState<Saving>({ isSaving: false });
  const disabled = !isEnabled || isSaving;
  useEffect(() => setButtons({ right: { id, title, disabled } }), [setButtons, id, title, disabled]);

  const submit = async () => {
    dismissKeyboard();
    const fault = check?.();
    if (fault) {
      setSaving({ isSaving: false, error: fault });
      return;
    }
    setSaving({ isSaving: true });
    const findScreen = () => openScreens.get().find((screen) => screen.id === componentId);
    const title = findScreen()?.title ?? "";
    // The screen asks only while it is open.
    const stopAsking = askBeforeLeaving(() => true);
    const failure = await save().finally(stopAsking);
    if (!failure) {
      close();
    } else if (findScreen()) {
      setSaving({ isSaving: false, error: formatMessage(describeError(failure)) });
    } else {
      alertError(title, failure, getWritten().join("\n").trim());
    }
  };
  useScreenEvents({ barButtons: { [id]: () => void submit() } });
  const leave = useUnsavedWork({
    hasUnsavedWork: isChanged,
    getWritten,
    isSaving,
    close,
    save: isEnabled ? { text: title, onPress: () => void submit() } : undefined,
  });
  return { isSaving, error, leave };
}
