/*
 * Chooses and fills in the texts at the beginning of a channel, without touching the store or the
 * screen. The kind of channel decides the path: conversations get at most one paragraph and no
 * title, the default channel a welcome in two paragraphs, and other channels one paragraph on
 * their creation and on who may read them. An empty name means that the person is unknown, and
 * each path avoids a sentence with a hole in it.
 */
import { formatDate } from "@/i18n/date_format";
import type { MessageFormatter } from "@/i18n/formatter";
import {
  isDefault,
  isGroupChannel,
  isOpenChannel,
  isOutsideChannel,
  isPrivateChannel,
} from "@/model/channels/channel_utils";
import type { ChannelRecord } from "@/model/types/channels";

interface IntroTexts {
  /**
   * Missing for conversations, where the caller then draws no heading.
   */
  title?: string;
  paragraphs: string[];
}

function introduceConversation(
  channel: ChannelRecord,
  teammate: string,
  { formatMessage }: MessageFormatter,
): string[] {
  // Groups come first because their text names nobody. After the test for an empty teammate they
  // would lose their paragraph whenever no name is known.
  if (isGroupChannel(channel)) {
    return [
      formatMessage({
        id: "intro_messages.group_message",
        defaultMessage:
          "This is the start of your group message history with these teammates. Messages and files shared here are not shown to people outside this area.",
      }),
    ];
  }
  // Better no paragraph than "history with ." while the profile is loading; the text appears once
  // the name is there.
  if (!teammate) {
    return [];
  }
  const text = isOutsideChannel(channel)
    ? {
        id: "mobile.intro_messages.OM",
        defaultMessage:
          "This is the start of your OUTSIDE direct message history with {teammate}. Direct messages and files shared here are not shown to people outside this area.",
      }
    : {
        id: "mobile.intro_messages.DM",
        defaultMessage:
          "This is the start of your direct message history with {teammate}. Direct messages and files shared here are not shown to people outside this area.",
      };
  return [formatMessage(text, { teammate })];
}

function introduceDefaultChannel(name: string, { formatMessage }: MessageFormatter): string[] {
  return [
    formatMessage(
      { id: "mobile.intro_messages.default_welcome", defaultMessage: "Welcome to {name}!" },
      { name },
    ),
    formatMessage({
      id: "mobile.intro_messages.default_message",
      defaultMessage:
        "This is the first channel teammates see when they sign up - use it for posting updates everyone needs to know.",
    }),
  ];
}

/**
 * There is one wording without a creator for both kinds of channel. A private channel of unknown
 * origin is called just "channel" here, and the sentence on access still tells that it is private.
 */
const creationTexts = {
  open: {
    id: "intro_messages.creator",
    defaultMessage: "This is the start of the {name} channel, created by {creator} on {date}.",
  },
  private: {
    id: "intro_messages.creatorPrivate",
    defaultMessage: "This is the start of the {name} private channel, created by {creator} on {date}.",
  },
  byNobody: {
    id: "intro_messages.noCreator",
    defaultMessage: "This is the start of the {name} channel, created on {date}.",
  },
};

function introduceChannel(
  channel: ChannelRecord,
  creator: string,
  { locale, formatMessage }: MessageFormatter,
): string {
  const isPrivate = isPrivateChannel(channel);
  // The creator is tested before the kind of channel, so an empty name leads to byNobody for
  // private channels as well.
  const creation = creator ? creationTexts[isPrivate ? "private" : "open"] : creationTexts.byNobody;
  const access = isPrivate
    ? {
        id: "intro_messages.onlyInvited",
        defaultMessage: " Only invited members can see this private channel.",
      }
    : { id: "intro_messages.anyMember", defaultMessage: " Any member can join and read this channel." };
  // One set of values serves all three texts. The one without a creator has no placeholder for it,
  // so the empty string never shows. A date such as "4. 5. 2026." would end the sentence with two
  // dots, of which the replacement below keeps one.
  const values = {
    name: channel.display_name,
    creator,
    date: formatDate(locale, channel.create_at, { year: "numeric", month: "long", day: "numeric" }),
  };
  // In some languages the date ends with a dot of its own.
  const sentence = formatMessage(creation, values).replace(/\.\.$/, ".");
  // The default access messages begin with a space of their own, so in English two spaces separate
  // the sentences.
  return `${sentence} ${formatMessage(access)}`;
}

/** What stands at the beginning of a channel. The names are empty while the people are unknown. */
export function getIntroTexts(
  channel: ChannelRecord,
  { teammate, creator }: { teammate: string; creator: string },
  formatter: MessageFormatter,
): IntroTexts {
  // Whatever is neither open nor private counts as a conversation, so a new type of channel would
  // end up there, too.
  if (!isOpenChannel(channel) && !isPrivateChannel(channel)) {
    return { paragraphs: introduceConversation(channel, teammate, formatter) };
  }
  const name = channel.display_name;
  // The welcome needs both tests: a private channel gets the creation text even if isDefault holds
  // for it.
  return {
    title: formatter.formatMessage(
      { id: "intro_messages.beginning", defaultMessage: "Beginning of {name}" },
      { name },
    ),
    paragraphs:
      isOpenChannel(channel) && isDefault(channel)
        ? introduceDefaultChannel(name, formatter)
        : [introduceChannel(channel, creator, formatter)],
  };
}
