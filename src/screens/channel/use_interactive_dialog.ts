import { useEffect, useRef } from "react";
import { isDialogLate } from "@/actions/integrations/integrations";
import { Navigator } from "@/components/navigator/navigator";
import { useSelector, useStore } from "@/components/store_hooks";
import type { InteractiveDialogRecord } from "@/model/types/integrations";
import { getChannel } from "@/selectors/channels";
import { getExpectedDialog } from "@/selectors/integrations";
import type { StoreState } from "@/state/types/store";
import { toName } from "@/utils/visible_text";

const LATE_OFFER_S = 15;

/** Whoever has done something else since they asked for the dialog is only offered it. */
function showDialog(state: StoreState, record: InteractiveDialogRecord): void {
  const { dialogPlace: place } = state.entities.integrations;
  const title = toName(record.dialog.title);
  const show = () =>
    Navigator.showModal({ screen: "InteractiveDialog", title, passProps: { record, place } });
  if (!isDialogLate()) {
    show();
    return;
  }
  const channel_name = getChannel(state, place.channel_id)?.display_name ?? "";
  const notification = { data: { version: "v2", channel_name }, message: title || "…" };
  Navigator.showInAppNotification({
    screen: "Notification",
    passProps: { notification, onOpen: show },
    seconds: LATE_OFFER_S,
    isBelowBar: true,
  });
}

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
      showDialog(getState(), record);
    }
    lastTriggerId.current = triggerId;
  }, [triggerId]);
}
