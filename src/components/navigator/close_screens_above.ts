import { Navigator } from "@/components/navigator/navigator";

/** Uncovers the channel, which lies under everything else. */
export async function closeScreensAbove(): Promise<void> {
  await Navigator.dismissAllModals();
  await Navigator.popToRoot();
}
