/*
 * Shows a one-line notice of who is typing, sliding open and shut. Names come from the store for
 * the given channel and thread, and are turned into a sentence in the user's language. Whether the
 * notice opens also depends on the list having been empty at least once since mounting.
 */
import { useState } from "react";
import { Text } from "react-native";
import { useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import type { MessageFormatter } from "@/i18n/formatter";
import { useFormatter } from "@/i18n/formatter_context";
import { GrowingView } from "@/platform/views/growing_view";
import { getUsersTyping } from "@/selectors/typing";

/**
 * Both the open height and the line height, so that one line fills the view exactly.
 */
const HEIGHT = 20;

interface TypingIndicatorProps {
  channelId: string;
  rootId: string;
}

function describe(names: readonly string[], { formatMessage }: MessageFormatter): string {
  // The last name is set apart for the plural sentence: "ann", "bob", "cy" become "ann, bob and cy
  // are typing...". An empty list gives empty text.
  const last = names.at(-1);
  if (last === undefined) {
    return "";
  }
  return names.length === 1
    ? formatMessage({ id: "msg_typing.isTyping", defaultMessage: "{user} is typing..." }, { user: last })
    : formatMessage(
        { id: "msg_typing.areTyping", defaultMessage: "{users} and {last} are typing..." },
        { users: names.slice(0, -1).join(", "), last },
      );
}

/** Names those who are writing in a channel or in a thread. */
export function TypingIndicator({ channelId, rootId }: TypingIndicatorProps) {
  const { centerChannelColor } = useTheme();
  const formatter = useFormatter();
  const names = useSelector((state) => getUsersTyping(state, channelId, rootId));
  const isTyping = names.length > 0;
  // It opens only for those who begin while it is there.
  const [wasEmpty, setWasEmpty] = useState(!isTyping);
  // Setting state while rendering makes React render again at once; the condition is false by
  // then, so it can't loop. Once true, the flag stays true until unmounting.
  if (!isTyping && !wasEmpty) {
    setWasEmpty(true);
  }
  const isOpen = isTyping && wasEmpty;
  return (
    <GrowingView
      role="status"
      height={isOpen ? HEIGHT : 0}
      duration={isOpen ? 200 : 400}
      style={{ paddingHorizontal: 22 }}
    >
      <Text numberOfLines={1} style={{ fontSize: 11, lineHeight: HEIGHT, color: centerChannelColor }}>
        {describe(names, formatter)}
      </Text>
    </GrowingView>
  );
}
