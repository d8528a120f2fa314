import type { ShownText } from "@/i18n/message";
import { createLiveValue } from "@/utils/live_value";

export interface AlertButton {
  text: ShownText;
  style?: "default" | "cancel" | "destructive";
  onPress?: () => void;
}

interface AlertOptions {
  /**
   * Whether the back key and a tap beside the alert close it. By default they do when no button has an action, and the
   * back key does when one of them has none, such as "No".
   */
  cancelable?: boolean;
  /** Shows before all others, and also while the app is locked. */
  isUrgent?: boolean;
  /** What the user has written and can read nowhere else. */
  written?: string;
}

interface OpenAlert {
  id: number;
  title: ShownText;
  message: ShownText;
  written: string;
  /** Without any, one closes the alert. */
  buttons: readonly AlertButton[];
  cancelable: boolean;
  isClosedByBack: boolean;
  isUrgent: boolean;
}

/** The first one shows; the others wait for their turn. */
export const alerts = createLiveValue<readonly OpenAlert[]>([]);

let asked = 0;

export const Alert = {
  /** Asks or tells the user something, wherever they are in the app. Returns the id by which to take it back. */
  alert(
    title: ShownText,
    message: ShownText = "",
    buttons: readonly AlertButton[] = [],
    options: AlertOptions = {},
  ): number {
    asked += 1;
    const { cancelable = buttons.every(({ onPress }) => !onPress), isUrgent = false, written = "" } = options;
    const isClosedByBack = options.cancelable ?? (cancelable || buttons.some(({ onPress }) => !onPress));
    const alert = { id: asked, title, message, written, buttons, cancelable, isClosedByBack, isUrgent };
    alerts.set(isUrgent ? [alert, ...alerts.get()] : [...alerts.get(), alert]);
    return asked;
  },
};

/** What was told or asked in one session is not for the next. */
export function closeAlerts(): void {
  alerts.set(alerts.get().filter(({ isUrgent }) => isUrgent));
}

export function closeAlert(id: number): void {
  alerts.set(alerts.get().filter((alert) => alert.id !== id));
}
