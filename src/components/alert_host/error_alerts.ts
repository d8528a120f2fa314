import { isSessionEnded } from "@/client/client_error";
import { Alert } from "@/components/alert_host/alert";
import type { MessageFormatter } from "@/i18n/formatter";
import type { MessageDescriptor, MessageValues, ShownText } from "@/i18n/message";
import type { ReportedError } from "@/model/types/errors";

const NO_CONNECTION = "Network request failed";
/** How the client puts it that nothing, or nothing readable, came back. */
const NO_ANSWER = "mobile.request.invalid_response";

/** What the server says, or the client in the reader's language. */
export const getErrorText = ({ intl, message = "" }: ReportedError): ShownText => intl ?? message;

export const CONNECTION_FAULT = {
  id: "mobile.failed_network_action.description",
  defaultMessage:
    "There seems to be a problem with your internet connection. Make sure you have an active connection and try again.",
};

/** What the server, or the client, has to say about the failure; nothing when there was no answer. */
export function getReason(error: ReportedError | undefined): ShownText | undefined {
  const tells = error?.message && error.message !== NO_CONNECTION && error.intl?.id !== NO_ANSWER;
  return tells ? getErrorText(error) : undefined;
}

/** What the error says. When the server has said nothing, the connection is to blame. */
export const describeError = (error: ReportedError | undefined): ShownText =>
  getReason(error) ?? CONNECTION_FAULT;

/** Shows what the error says, or the fallback when the server has said nothing. */
export function alertErrorWithFallback(
  { formatMessage }: MessageFormatter,
  error: ReportedError | undefined,
  fallback: MessageDescriptor,
  values?: MessageValues,
): void {
  // After a logout nobody is there any more who would want to know.
  if (!isSessionEnded(error)) {
    Alert.alert("", getReason(error) ?? formatMessage(fallback, values));
  }
}

/**
 * Names what has failed: when the answer comes, the user may be elsewhere. What they have written and can't read anywhere
 * else stands below.
 */
export function alertError(subject: ShownText, error: ReportedError | undefined, written?: string): void {
  if (!isSessionEnded(error)) {
    Alert.alert(subject, describeError(error), [], { written });
  }
}
