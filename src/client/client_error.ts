import { cleanUrlForLogging } from "@/client/log_url";
import type { MessageDescriptor } from "@/i18n/message";
import type { ReportedError } from "@/model/types/errors";
import { parseJson } from "@/utils/parse_json";
import { toVisibleText } from "@/utils/visible_text";

interface ClientErrorFields {
  message: string;
  /** The whole address of the request that failed. */
  url: string;
  /** Only failures that the client itself found can be translated. */
  intl?: MessageDescriptor;
  server_error_id?: string;
  /** The number in the body of the server's answer, which is not always the HTTP status. */
  status_code?: number;
}

export class ClientError extends Error implements ClientErrorFields {
  readonly url: string;
  readonly intl?: MessageDescriptor;
  readonly server_error_id?: string;
  readonly status_code?: number;

  constructor(serverUrl: string, fields: ClientErrorFields) {
    super(`${fields.message}: ${cleanUrlForLogging(serverUrl, fields.url)}`);
    // Some engines write the stack only when it is first read, with the message of that moment.
    const { stack } = this;
    // Enumerable, so that a serialised error still says what went wrong.
    Object.defineProperty(this, "message", { value: fields.message, enumerable: true });
    this.stack = stack;
    this.url = fields.url;
    this.intl = fields.intl;
    this.server_error_id = fields.server_error_id;
    this.status_code = fields.status_code;
  }
}

const SESSION_ENDED = "SessionEnded";

/** In the place of whatever has come of a request whose session is over. */
export const sessionEnded = (): Error =>
  Object.assign(new Error("The session has ended."), { name: SESSION_ENDED });

export const isSessionEnded = (error: ReportedError | undefined): boolean => error?.name === SESSION_ENDED;

const INVALID_RESPONSE = "Received invalid response from the server.";

export function invalidResponse(serverUrl: string, url: string): ClientError {
  const intl = { id: "mobile.request.invalid_response", defaultMessage: INVALID_RESPONSE };
  return new ClientError(serverUrl, { message: INVALID_RESPONSE, intl, url });
}

/** What the server puts into the body of a reply that is not ok. */
interface ServerRefusal {
  id?: string;
  message?: string;
  status_code?: number;
}

export function refusedByServer(serverUrl: string, url: string, body: ServerRefusal | null): ClientError {
  return new ClientError(serverUrl, {
    message: toVisibleText(String(body?.message ?? "")),
    server_error_id: body?.id,
    status_code: body?.status_code,
    url,
  });
}

/** What the chat server itself has answered. A proxy may do so in its place, with a page of any status. */
export function readAnswer(
  serverUrl: string,
  url: string,
  { status, body }: { status: number; body: string },
) {
  const data = parseJson(body);
  if (data === undefined) {
    throw invalidResponse(serverUrl, url);
  }
  if (status < 200 || status > 299) {
    throw refusedByServer(serverUrl, url, data);
  }
  return data;
}

/** By these answers the server says "later": it has waited too long, or been asked too often. */
const POSTPONEMENTS = [408, 429];

/** Whether the server would answer the same if it were asked again. */
export function isRefusal({ status_code = 0 }: ReportedError): boolean {
  return status_code >= 400 && status_code < 500 && !POSTPONEMENTS.includes(status_code);
}
