/*
 * Groups the message ids for sentences about joining, leaving, adding and removing, in teams and
 * in channels. Each change has the same five forms, so code that has picked a change can pick the
 * form by the number of people and by whether the reader stands alone. The sentence forms come
 * from the combined_system_message ids, while ofOthers comes from last_users_message. The keys of
 * the table also serve as the type of a change, which getActivitySentences puts into each sentence
 * it returns.
 */
import { t } from "@/i18n/message";

/** The texts about each kind of change: for one person, for the reader alone, for two, and for many. */
export const ACTIVITY_TEXTS = {
  joined_team: {
    one: t("combined_system_message.joined_team.one"),
    one_you: t("combined_system_message.joined_team.one_you"),
    two: t("combined_system_message.joined_team.two"),
    many: t("combined_system_message.joined_team.many_expanded"),
    /** Behind "Ada and 5 others". */
    ofOthers: t("last_users_message.joined_team.type"),
  },
  added_to_team: {
    one: t("combined_system_message.added_to_team.one"),
    one_you: t("combined_system_message.added_to_team.one_you"),
    two: t("combined_system_message.added_to_team.two"),
    many: t("combined_system_message.added_to_team.many_expanded"),
    ofOthers: t("last_users_message.added_to_team.type"),
  },
  left_team: {
    one: t("combined_system_message.left_team.one"),
    one_you: t("combined_system_message.left_team.one_you"),
    two: t("combined_system_message.left_team.two"),
    many: t("combined_system_message.left_team.many_expanded"),
    ofOthers: t("last_users_message.left_team.type"),
  },
  removed_from_team: {
    one: t("combined_system_message.removed_from_team.one"),
    one_you: t("combined_system_message.removed_from_team.one_you"),
    two: t("combined_system_message.removed_from_team.two"),
    many: t("combined_system_message.removed_from_team.many_expanded"),
    ofOthers: t("last_users_message.removed_from_team.type"),
  },
  joined_channel: {
    one: t("combined_system_message.joined_channel.one"),
    one_you: t("combined_system_message.joined_channel.one_you"),
    two: t("combined_system_message.joined_channel.two"),
    many: t("combined_system_message.joined_channel.many_expanded"),
    ofOthers: t("last_users_message.joined_channel.type"),
  },
  added_to_channel: {
    one: t("combined_system_message.added_to_channel.one"),
    one_you: t("combined_system_message.added_to_channel.one_you"),
    two: t("combined_system_message.added_to_channel.two"),
    many: t("combined_system_message.added_to_channel.many_expanded"),
    ofOthers: t("last_users_message.added_to_channel.type"),
  },
  left_channel: {
    one: t("combined_system_message.left_channel.one"),
    one_you: t("combined_system_message.left_channel.one_you"),
    two: t("combined_system_message.left_channel.two"),
    many: t("combined_system_message.left_channel.many_expanded"),
    ofOthers: t("last_users_message.left_channel.type"),
  },
  removed_from_channel: {
    one: t("combined_system_message.removed_from_channel.one"),
    one_you: t("combined_system_message.removed_from_channel.one_you"),
    two: t("combined_system_message.removed_from_channel.two"),
    many: t("combined_system_message.removed_from_channel.many_expanded"),
    ofOthers: t("last_users_message.removed_from_channel.type"),
  },
} as const;

/**
 * Taken from the table, so the names can't drift apart from the texts. Renaming a key breaks the
 * compilation of CHANGES in activity_sentences until it follows. A new key compiles without an
 * entry there, but no sentence carries it until a post type is mapped to it; getActivitySentences
 * returns nothing for post types it doesn't find in CHANGES.
 */
export type ActivityChange = keyof typeof ACTIVITY_TEXTS;
