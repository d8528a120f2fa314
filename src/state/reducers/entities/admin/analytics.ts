/*
 * Turns the rows of a statistics report into the app's own statistics. The report's name is looked
 * up first: a daily series becomes one statistic holding all its rows, while in any other report
 * each row is a count of its own.
 */
import { Stats } from "@/model/constants/stats";
import type { AnalyticsRow, AnalyticsStats } from "@/model/types/admin";

/** These come as one row for each day, newest first, and are kept oldest first. */
const DAY_SERIES = new Map<string, string>([
  ["post_counts_day", Stats.POST_PER_DAY],
  ["bot_post_counts_day", Stats.BOT_POST_PER_DAY],
  ["user_counts_with_posts_day", Stats.USERS_WITH_POSTS_PER_DAY],
]);

/**
 * A count that isn't listed here is dropped on arrival.
 */
const COUNTS = new Map<string, string>([
  ["channel_open_count", Stats.TOTAL_PUBLIC_CHANNELS],
  ["channel_private_count", Stats.TOTAL_PRIVATE_GROUPS],
  ["post_count", Stats.TOTAL_POSTS],
  ["unique_user_count", Stats.TOTAL_USERS],
  ["inactive_user_count", Stats.TOTAL_INACTIVE_USERS],
  ["team_count", Stats.TOTAL_TEAMS],
  ["total_websocket_connections", Stats.TOTAL_WEBSOCKET_CONNECTIONS],
  ["total_master_db_connections", Stats.TOTAL_MASTER_DB_CONNECTIONS],
  ["total_read_db_connections", Stats.TOTAL_READ_DB_CONNECTIONS],
  ["daily_active_users", Stats.DAILY_ACTIVE_USERS],
  ["monthly_active_users", Stats.MONTHLY_ACTIVE_USERS],
  ["file_post_count", Stats.TOTAL_FILE_POSTS],
  ["hashtag_post_count", Stats.TOTAL_HASHTAG_POSTS],
  ["incoming_webhook_count", Stats.TOTAL_IHOOKS],
  ["outgoing_webhook_count", Stats.TOTAL_OHOOKS],
  ["command_count", Stats.TOTAL_COMMANDS],
  ["session_count", Stats.TOTAL_SESSIONS],
]);

/** `name` is that of the report the rows make up. */
export function convertAnalyticsRowsToStats(rows: readonly AnalyticsRow[], name: string): AnalyticsStats {
  const series = DAY_SERIES.get(name);
  if (series) {
    // `reverse` works in place, so it is given a copy; the rows belong to the record.
    return { [series]: [...rows].reverse() };
  }
  // Of repeated names the last wins: `team_count` 1 and then 3 gives 3.
  return Object.fromEntries(
    rows.flatMap((row) => {
      const statistic = COUNTS.get(row.name);
      // Tests the name, not the value, so a count of 0 is kept.
      return statistic ? [[statistic, row.value]] : [];
    }),
  );
}
