/**
 * Gives the keywords screen its wording: the first message is its placeholder, the second its
 * footer.
 */
export const KEYWORDS_FIELD = {
  id: "mobile.notification_settings_mentions.keywordsDescription",
  defaultMessage: "Other words that trigger a mention",
};

export const KEYWORDS_HELP = {
  id: "mobile.notification_settings_mentions.keywordsHelp",
  defaultMessage: "Keywords are non-case sensitive and should be separated by a comma.",
};
