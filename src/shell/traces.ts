import { deleteFileCache } from "@/client/file_cache";
import { removePickedFiles } from "@/platform/files/picked_files";
import { clearCookies } from "@/platform/network/cookies";
import { cancelAllTransfers } from "@/platform/network/transfer";
import {
  cancelAllScheduledNotifications,
  listDelivered,
  removeDelivered,
  setBadge,
} from "@/platform/notifications/local_notifications";
import { notes } from "@/platform/storage/note_store";

/** Those to come, those that the system still shows, and their number on the app's icon. */
export async function clearNotifications(): Promise<void> {
  const shown = await listDelivered().catch(() => []);
  await Promise.allSettled([
    setBadge(0),
    cancelAllScheduledNotifications(),
    ...shown.map(({ identifier }) => removeDelivered(identifier)),
  ]);
}

/** Whoever hasn't signed out themselves finds the files of their drafts when they come back. */
async function removeAbandonedFiles(): Promise<void> {
  const ownWork = [...(await notes.read()).values()];
  await removePickedFiles((path) => ownWork.some((text) => text.includes(path)));
}

/** Leaves nothing that the app has loaded or shown for a user outside the state, which empties itself. */
export async function removeTraces(): Promise<void> {
  // A download that ends later would put its file into the emptied cache.
  cancelAllTransfers();
  await Promise.allSettled([clearCookies(), clearNotifications(), deleteFileCache(), removeAbandonedFiles()]);
}
