import type { MessageFormatter } from "@/i18n/formatter";
import type { FilledMessage } from "@/i18n/message";

/** A message is read in the language of the moment, also when that changes while the screen is open. */
export type ScreenTitle = string | FilledMessage;

export const getTitleText = ({ formatMessage }: MessageFormatter, title: ScreenTitle): string =>
  typeof title === "string" ? title : formatMessage(title, title.values);
