import type { FilledMessage } from "@/i18n/message";

/** A failure that the client itself found, with a text that screens can translate. */
export class FormattedError extends Error {
  readonly intl: FilledMessage;

  constructor(id: string, defaultMessage: string, values: FilledMessage["values"] = {}) {
    super(defaultMessage);
    this.intl = { id, defaultMessage, values };
  }
}
