/**
 * Maps open and invite teams to their one-letter codes.
 */
export const Teams = { TEAM_TYPE_OPEN: "O", TEAM_TYPE_INVITE: "I" } as const;
