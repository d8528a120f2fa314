/**
 * Tells channel links, permalinks and other links apart by fixed strings.
 */
export const DeepLinkTypes = { CHANNEL: "channel", PERMALINK: "permalink", OTHER: "other" } as const;
