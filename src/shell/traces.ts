import { close } from "@/actions/live/websocket";
import { removeAppCredentials } from "@/client/credentials";
import { deleteFileCache } from "@/client/file_cache";
import { forgetPickedFiles } from "@/platform/files/picked_files";
import { shareBridge } from "@/platform/files/share_bridge";
import { clearCookies } from "@/platform/network/cookies";
import { cancelAllTransfers } from "@/platform/network/transfer";
import {
  cancelAllScheduledNotifications,
  listDelivered,
  removeDelivered,
  setBadge,
} from "@/platform/notifications/local_notifications";
import type { Operation } from "@/state/types/actions";

/** Those to come, those that the system still shows, and their number on the app's icon. */
export async function clearNotifications(): Promise<void> {
  const shown = await listDelivered().catch(() => []);
  await Promise.allSettled([
    setBadge(0),
    cancelAllScheduledNotifications(),
    ...shown.map(({ identifier }) => removeDelivered(identifier)),
  ]);
}

export async function forgetFiles(): Promise<void> {
  // A download that ends later would put its file into the emptied cache.
  cancelAllTransfers();
  await Promise.allSettled([deleteFileCache(), forgetPickedFiles(), shareBridge.forget()]);
}

/** Leaves nothing of the user outside the state, which empties itself. Whoever comes next need not wait for it. */
export function forgetUser(): Operation {
  return (dispatch) => {
    // First of all the client: nothing that starts now may still speak for the user.
    void removeAppCredentials();
    void dispatch(close());
    void Promise.allSettled([clearCookies(), clearNotifications(), forgetFiles()]);
  };
}
