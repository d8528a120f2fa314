import type { MessageDescriptor } from "@/state/types/errors";

/** A failure that the client itself found, with a text that screens can translate. */
export class FormattedError extends Error {
  readonly intl: MessageDescriptor;

  constructor(id: string, defaultMessage: string, values: MessageDescriptor["values"] = {}) {
    super(defaultMessage);
    this.intl = { id, defaultMessage, values };
  }
}
