/*
 * Opens the download link if something on the device takes web links, and answers every failure on
 * the way with one alert.
 */
import { Alert } from "@/components/alert_host/alert";
import { canOpen, openUrl } from "@/platform/device/urls";

/** Leads to where the new version can be had. */
export async function downloadUpgrade(link: string): Promise<void> {
  try {
    // Throwing leads to the same alert as a failed opening.
    if (!(await canOpen(link, ["https", "http"]))) {
      throw new Error("Nobody opens such links.");
    }
    await openUrl(link);
  } catch {
    Alert.alert(
      { id: "mobile.client_upgrade.download_error.title" },
      { id: "mobile.client_upgrade.download_error.message" },
    );
  }
}
