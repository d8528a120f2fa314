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

  function hold({ link, shared }: Intent): void {
    device.launchUrl = link ?? (shared ? SHARE_LINK : null);
    if (shared) {
      device.shared.splice(0, device.shared.length, ...shared);
    }
  }

  return {
    create(intent?: Intent): void {
      const isOld = first !== undefined;
      first ??= intent ?? {};
      hold(isOld && !heedsOldIntents() ? {} : first);
      if (isOld && intent) {
        hold(intent);
      }
    },
    receive: hold,
    /** Out of the list of recent apps. */
    remove(): void {
      first = undefined;
    },
  };
}
