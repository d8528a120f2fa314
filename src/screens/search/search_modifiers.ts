/*
 * Lists the modifiers that the search screen offers as hints, with the words that explain them.
 * The screen filters this list, turns what is left into rows and adds the value of a pressed one
 * to the text.
 */
import type { MessageDescriptor } from "@/i18n/message";

export interface SearchModifier {
  /** What is added to the search. */
  value: string;
  /** What follows it there; without a name that is a date. */
  argument?: MessageDescriptor;
  description: MessageDescriptor;
}

/**
 * The order here is the order on the screen. The values must differ from one another, as they also
 * make the keys of the rows. Leaving out the argument marks a modifier as one for dates, which
 * hides it where the server can't search by date.
 */
export const searchModifiers: readonly SearchModifier[] = [
  {
    value: "from:",
    argument: { id: "mobile.search.from_modifier_title", defaultMessage: "username" },
    description: {
      id: "mobile.search.from_modifier_description",
      defaultMessage: "to find posts from specific users",
    },
  },
  {
    value: "in:",
    argument: { id: "mobile.search.in_modifier_title", defaultMessage: "channel-name" },
    description: {
      id: "mobile.search.in_modifier_description",
      defaultMessage: "to find posts in specific channels",
    },
  },
  {
    value: "on:",
    description: {
      id: "mobile.search.on_modifier_description",
      defaultMessage: "to find posts on a specific date",
    },
  },
  {
    value: "after:",
    description: {
      id: "mobile.search.after_modifier_description",
      defaultMessage: "to find posts after a specific date",
    },
  },
  {
    value: "before:",
    description: {
      id: "mobile.search.before_modifier_description",
      defaultMessage: "to find posts before a specific date",
    },
  },
];
