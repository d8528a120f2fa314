import { useEffect, useRef } from "react";
import { Navigator } from "@/components/navigator/navigator";
import { useSelector, useStore } from "@/components/store_hooks";
import { getExpectedDialog } from "@/selectors/integrations";
import { toName } from "@/utils/visible_text";

/**
 * Opens the dialog that an integration sends after a command or a press on a button. The answer to that names the
 * dialog, and comes before or after it.
 */
export function useInteractiveDialog(): void {
  const { getState } = useStore();
  const triggerId = useSelector((state) => getExpectedDialog(state)?.trigger_id);
  const lastTriggerId = useRef(triggerId);
  useEffect(() => {
    const record = getExpectedDialog(getState());
    if (record && triggerId !== lastTriggerId.current) {
      Navigator.showModal({
        screen: "InteractiveDialog",
        title: toName(record.dialog.title ?? ""),
        passProps: { record, place: getState().entities.integrations.dialogPlace },
      });
    }
    lastTriggerId.current = triggerId;
  }, [triggerId]);
}
