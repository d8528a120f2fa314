import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import { canOpen, openUrl } from "@/platform/device/urls";

/** Leads to where the new version can be had. */
export async function downloadUpgrade(
  link: string,
  { formatMessage }: Pick<MessageFormatter, "formatMessage">,
): Promise<void> {
  try {
    if (!(await canOpen(link, ["https", "http"]))) {
      throw new Error("Nobody opens such links.");
    }
    await openUrl(link);
  } catch {
    Alert.alert(
      formatMessage({ id: "mobile.client_upgrade.download_error.title" }),
      formatMessage({ id: "mobile.client_upgrade.download_error.message" }),
    );
  }
}
