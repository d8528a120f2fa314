import { isSessionEnded } from "@/client/client_error";
import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import type { MessageDescriptor, MessageValues } from "@/i18n/message";
import type { ReportedError } from "@/model/types/errors";

const NO_CONNECTION = "Network request failed";
/** How the client puts it that nothing, or nothing readable, came back. */
const NO_ANSWER = "mobile.request.invalid_response";

/** What the server says, or the client in the reader's language. */
export function getErrorText({ formatMessage }: MessageFormatter, { intl, message }: ReportedError): string {
  return intl ? formatMessage(intl, intl.values) : (message ?? "");
}

export const CONNECTION_FAULT = {
  id: "mobile.failed_network_action.description",
  defaultMessage:
    "There seems to be a problem with your internet connection. Make sure you have an active connection and try again.",
};

/** What the server, or the client, has to say about the failure; nothing when there was no answer. */
export function getReason(formatter: MessageFormatter, error: ReportedError | undefined): string | undefined {
  const tells = error?.message && error.message !== NO_CONNECTION && error.intl?.id !== NO_ANSWER;
  return tells ? getErrorText(formatter, error) : undefined;
}

/** What the error says. When the server has said nothing, the connection is to blame, unless there is a fallback. */
export function describeError(
  formatter: MessageFormatter,
  error: ReportedError | undefined,
  fallback: MessageDescriptor = CONNECTION_FAULT,
  values?: MessageValues,
): string {
  return getReason(formatter, error) ?? formatter.formatMessage(fallback, values);
}

/** After a logout nobody is there any more who would want to know. */
function tell(title: string, error: ReportedError | undefined, text: string): void {
  if (!isSessionEnded(error)) {
    Alert.alert(title, text);
  }
}

/** Shows what the error says, or the fallback when the server has said nothing. */
export function alertErrorWithFallback(
  formatter: MessageFormatter,
  error: ReportedError | undefined,
  fallback: MessageDescriptor,
  values?: MessageValues,
): void {
  tell("", error, describeError(formatter, error, fallback, values));
}

/**
 * Names what has failed: when the answer comes, the user may be elsewhere. What they have written and can't read anywhere
 * else stands below.
 */
export function alertError(
  formatter: MessageFormatter,
  subject: string,
  error: ReportedError | undefined,
  written = "",
): void {
  tell(subject, error, `${describeError(formatter, error)}\n\n${written}`.trim());
}
