import { Navigator } from "@/components/navigator/navigator";

/** Uncovers the channel, which lies under everything else. What is opened from here on stays. */
export async function closeScreensAbove(): Promise<void> {
  await Promise.all([Navigator.dismissAllModals(), Navigator.popToRoot()]);
}
