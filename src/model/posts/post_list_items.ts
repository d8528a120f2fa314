/**
 * A post list holds texts, newest first: post ids and, between them, the ids made here. Post ids never contain
 * an underscore.
 */
export const COMBINED_USER_ACTIVITY = "user-activity-";
export const DATE_LINE = "date-";
/** Between the day and a number, where a day has several lines. */
export const DATE_LINE_SUFFIX = "-index-";
export const START_OF_NEW_MESSAGES = "start-of-new-messages";
export const MAX_COMBINED_SYSTEM_POSTS = 100;

export function isStartOfNewMessages(id: string): boolean {
  return id === START_OF_NEW_MESSAGES;
}

export function isDateLine(id: string): boolean {
  return id.startsWith(DATE_LINE);
}

/** Midnight of the day on the device's clock, in milliseconds since the epoch. */
export function getDateForDateLine(id: string): number {
  return Number.parseInt(id.slice(DATE_LINE.length), 10);
}

export function isCombinedUserActivityPost(id: string): boolean {
  return /^user-activity-[^_]+(_[^_]+)*$/.test(id);
}

export function getPostIdsForCombinedUserActivityPost(id: string): string[] {
  return id.slice(COMBINED_USER_ACTIVITY.length).split("_");
}

export type PostListItemKind = "post" | "activity" | "day" | "newMessages";

export function getItemKind(id: string): PostListItemKind {
  const postKind = isCombinedUserActivityPost(id) ? "activity" : "post";
  return isStartOfNewMessages(id) ? "newMessages" : isDateLine(id) ? "day" : postKind;
}

export function isPostRow(id: string): boolean {
  return !isDateLine(id) && !isStartOfNewMessages(id);
}

/** The place of the oldest row that shows a post. */
export function getLastPostIndex(ids: readonly string[]): number {
  return Math.max(ids.map(isPostRow).lastIndexOf(true), 0);
}
