/*
 * Decides what stands at the bottom of a channel or thread: a notice that the other person can't
 * be written to, a notice that the channel is archived, or the composer. The channel is the given
 * one or else the current one, and the store is asked about it in that order. Beside this it keeps
 * the arrival, a record that is replaced when the user comes to a channel to write. The composer
 * compares it by identity to know when to offer its field.
 */
import { useState } from "react";
import { View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { ArchivedChannelNotice } from "@/components/post_text_box/archived_channel_notice";
import { MessageComposer } from "@/components/post_text_box/message_composer";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { TypingIndicator } from "@/components/typing/typing_indicator";
import { useAppEvent } from "@/components/use_app_event";
import { useTheme } from "@/components/use_theme";
import type { MessageDescriptor } from "@/i18n/message";
import { isOutsideChannel } from "@/model/channels/channel_utils";
import { getChannel } from "@/selectors/channels";
import { getCurrentChannelId } from "@/selectors/common";
import { getChatAccessRule } from "@/selectors/contacts";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

/**
 * With no props at all this is the text box of the current channel, with an arrival from the
 * start. A thread has none unless startsWriting is given.
 */
interface PostTextboxProps {
  /** The current channel unless told otherwise. */
  channelId?: string;
  /** Of the thread that is answered. */
  rootId?: string;
  /** Whether the user has come here to write, as to every channel. */
  startsWriting?: boolean;
  onCloseChannel?: () => void;
}

/**
 * Used when the other person's account has a deletion time, whatever the rule between the two
 * says.
 */
const DEACTIVATED: MessageDescriptor = {
  id: "create_post.deactivated",
  defaultMessage: "You are viewing an archived channel with a deactivated user.",
};

/**
 * Shared by modes 13 and 14 in the map below.
 */
const BLOCKED: MessageDescriptor = {
  id: "create_post.mode13",
  defaultMessage:
    "You blocked or temporarily blocked this individual. You cannot send a chat until you choose Accept Once or Never Ask.",
};

/** By the mode of the rule between the user and somebody outside. */
const RULE_NOTICES = new Map<number | undefined, MessageDescriptor>([
  [13, BLOCKED],
  [14, BLOCKED],
  [
    23,
    {
      id: "create_post.mode23",
      defaultMessage: "You will not be able to chat with this person until they are available.",
    },
  ],
  [
    24,
    {
      id: "create_post.mode24",
      defaultMessage: "You will not be able to chat with this person until they initiate a chat.",
    },
  ],
  [
    99,
    {
      id: "create_post.mode99",
      defaultMessage:
        "There is a double block on the channel.  Both you and the other user will need to remove the block.",
    },
  ],
]);

/** Why nobody can write to the other one in a conversation. */
function getNotice(state: StoreState, channelId: string): MessageDescriptor | undefined {
  const channel = getChannel(state, channelId);
  // Channels without a teammate, and ones that aren't in the store, have no such notice.
  if (!channel?.teammate_id) {
    return undefined;
  }
  // Checked before the rules, so a deactivated person outside gets this notice and not the one for
  // a mode.
  if (getUser(state, channel.teammate_id)?.delete_at) {
    return DEACTIVATED;
  }
  // Rules count just for outside channels. A missing rule or a mode that isn't in the map, such as
  // 0, gives undefined, and writing stays possible.
  return isOutsideChannel(channel)
    ? RULE_NOTICES.get(getChatAccessRule(state, channel.teammate_id)?.mode)
    : undefined;
}

/** Where messages are written, at the bottom of a channel or of a thread. */
export function PostTextbox({
  channelId: givenChannelId,
  rootId = "",
  startsWriting = rootId === "",
  onCloseChannel,
}: PostTextboxProps) {
  const styles = getStyles(useTheme());
  const currentChannelId = useSelector(getCurrentChannelId);
  const channelId = givenChannelId ?? currentChannelId;
  // The record is made once, on mounting; later changes of startsWriting have no effect.
  const [arrival, setArrival] = useState(startsWriting ? { channelId } : undefined);
  // A new object each time, even for the same id, since the composer reacts to the identity.
  // Threads ignore visits to channels.
  useAppEvent("channel_visited", (id) => {
    if (rootId === "") {
      setArrival({ channelId: id });
    }
  });
  // An arrival for channel A is dropped once B is current, or the composer mounted for B would
  // offer its field without a visit. Setting state while rendering makes React render again at
  // once, and the condition is then false, so it doesn't loop.
  if (arrival && rootId === "" && arrival.channelId !== currentChannelId) {
    setArrival(undefined);
  }
  const notice = useSelector((state) => getNotice(state, channelId));
  const isArchived = useSelector((state) => Boolean(getChannel(state, channelId)?.delete_at));
  // Stands after all hooks, which have to run at every render. It also comes before the check for
  // an archived channel, so a notice replaces the typing indicator and the close button too.
  if (notice) {
    return (
      <View style={styles.notice}>
        <LocalizedText {...notice} style={styles.noticeText} />
      </View>
    );
  }
  // The key gives each thread or channel a composer of its own: going from one channel to another
  // unmounts the old one together with its state, such as the expanded field.
  return (
    <>
      <TypingIndicator channelId={channelId} rootId={rootId} />
      {isArchived ? (
        <ArchivedChannelNotice onCloseChannel={onCloseChannel} />
      ) : (
        <MessageComposer key={rootId || channelId} place={{ channelId, rootId }} arrival={arrival} />
      )}
    </>
  );
}

/**
 * The same look as the notice of an archived channel, a thin border above a slightly faded text.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  notice: { padding: 12, borderTopWidth: 1, borderTopColor: changeOpacity(centerChannelColor, 0.2) },
  noticeText: { fontSize: 15, lineHeight: 22, color: changeOpacity(centerChannelColor, 0.8) },
}));
