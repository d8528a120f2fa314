/** What a group of users can be linked to. */
export const Groups = { SYNCABLE_TYPE_TEAM: "team", SYNCABLE_TYPE_CHANNEL: "channel" } as const;
