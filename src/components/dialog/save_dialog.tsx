import type { ReactNode } from "react";
import { Dialog } from "@/components/dialog/dialog";
import { useFormatter } from "@/i18n/formatter_context";
import type { ShownText } from "@/i18n/message";

interface SaveDialogProps {
  isOpen: boolean;
  title: ShownText;
  /** Also what the back key and a tap beside the dialog do. */
  onCancel: () => void;
  /** Without it there is nothing to save, and only Cancel shows. */
  onSave?: () => void;
  children: ReactNode;
}

/** A dialog over a settings screen, where one setting is changed and saved. */
export function SaveDialog({ isOpen, title, onCancel, onSave, children }: SaveDialogProps) {
  const { formatMessage } = useFormatter();
  const cancel = {
    text: formatMessage({ id: "mobile.notification_settings.modal_cancel" }),
    onPress: onCancel,
  };
  const save = onSave && {
    text: formatMessage({ id: "mobile.notification_settings.modal_save" }),
    onPress: onSave,
  };
  return (
    <Dialog
      isOpen={isOpen}
      title={formatMessage(title)}
      actions={save ? [cancel, save] : [cancel]}
      onBack={onCancel}
      onPressOutside={onCancel}
    >
      {children}
    </Dialog>
  );
}
