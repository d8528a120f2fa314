import type { Device, SharedPayload } from "./device";
import { heedsOldIntents } from "./project";

/** What another app opens this one for. */
export interface Intent {
  link?: string;
  shared?: SharedPayload[];
}

/** Under which the package for shares tells of one. */
const SHARE_LINK = "corvane://expo-sharing";

/** The system's side of the app's window, which is there before the script runs and may outlive it. */
export function createMainActivity(device: Device) {
  /** What has begun the app's place among the recent ones, which stays when its process ends. */
  let first: Intent | undefined;
  let isOpen = false;

  function hold({ link, shared }: Intent): void {
    device.launchUrl = link ?? (shared ? SHARE_LINK : null);
    if (shared) {
      device.shared.splice(0, device.shared.length, ...shared);
    }
  }

  return {
    /** Tells whether a running script hears of the intent: it does while it has the window. */
    open(intent?: Intent): boolean {
      if (isOpen) {
        if (intent) {
          hold(intent);
        }
        return intent !== undefined;
      }
      isOpen = true;
      const isOld = first !== undefined;
      first ??= intent ?? {};
      hold(isOld && !heedsOldIntents() ? {} : first);
      if (isOld && intent) {
        hold(intent);
      }
      return false;
    },
    close(): void {
      isOpen = false;
    },
    /** Out of the list of recent apps. */
    remove(): void {
      isOpen = false;
      first = undefined;
    },
  };
}
