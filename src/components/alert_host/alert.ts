import { createLiveValue } from "@/utils/live_value";

export interface AlertButton {
  text: string;
  style?: "default" | "cancel" | "destructive";
  onPress?: () => void;
}

export interface AlertOptions {
  /** Whether the back key and a tap beside the alert close it. By default they do when no button has an action. */
  cancelable?: boolean;
  /** Called when the alert is closed without a button. */
  onDismiss?: () => void;
}

export interface OpenAlert {
  id: number;
  title: string;
  message: string;
  buttons: readonly AlertButton[];
  cancelable: boolean;
  onDismiss?: () => void;
}

/** The first one shows; the others wait for their turn. */
export const alerts = createLiveValue<readonly OpenAlert[]>([]);

let asked = 0;

export const Alert = {
  /** Asks or tells the user something, wherever they are in the app. */
  alert(
    title: string,
    message = "",
    buttons: readonly AlertButton[] = [{ text: "OK" }],
    options: AlertOptions = {},
  ): void {
    asked += 1;
    const { cancelable = buttons.every(({ onPress }) => !onPress), onDismiss } = options;
    alerts.set([...alerts.get(), { id: asked, title, message, buttons, cancelable, onDismiss }]);
  },
};

export function closeAlert(id: number): void {
  alerts.set(alerts.get().filter((alert) => alert.id !== id));
}
