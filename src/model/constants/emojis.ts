/**
 * Holds the single literal that stands for sorting by name.
 */
export const Emoji = { SORT_BY_NAME: "name" } as const;
