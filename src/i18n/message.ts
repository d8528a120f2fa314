import type { ReactElement } from "react";

export type MessageCatalogue = Readonly<Record<string, string>>;

type MessageValue = string | number | boolean | null | undefined;
export type MessageValues = Readonly<Record<string, MessageValue>>;
export type RichMessageValues = Readonly<Record<string, MessageValue | ReactElement>>;

export interface MessageDescriptor {
  id: string;
  defaultMessage?: string;
}

/** A text that is looked up later, by whoever shows it. */
export interface FilledMessage extends MessageDescriptor {
  values?: MessageValues;
}

/** A text as it stands, or one that is looked up by whoever shows it, in the language of that moment. */
export type ShownText = string | FilledMessage;

/** Marks an id that is composed or kept in a table, so that a search for ids finds it. */
export const t = (id: string): string => id;
