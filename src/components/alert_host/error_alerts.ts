import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import type { MessageDescriptor, MessageValues } from "@/i18n/message";
import type { ActionResult } from "@/state/types/actions";
import type { ReportedError } from "@/state/types/errors";

const NO_CONNECTION = "Network request failed";
const FORBIDDEN = 403;

/** Shows what the error says, or the fallback when it says nothing or only that there is no connection. */
export function alertErrorWithFallback(
  formatter: MessageFormatter,
  error: ReportedError | undefined,
  fallback: MessageDescriptor,
  values?: MessageValues,
): void {
  const message = error?.message;
  const tells = message && message !== NO_CONNECTION;
  Alert.alert("", tells ? message : formatter.formatMessage(fallback, values));
}

/** Tells the user when one of the results was refused for want of permission. */
export function alertErrorIfInvalidPermissions(
  results: ActionResult<unknown> | readonly ActionResult<unknown>[],
): void {
  const refused = [results].flat().find(({ error }) => error?.status_code === FORBIDDEN);
  if (refused) {
    Alert.alert(refused.error?.message ?? "");
  }
}
