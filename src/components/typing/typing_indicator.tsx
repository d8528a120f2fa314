import { useEffect, useRef, useState } from "react";
import { Animated, Text } from "react-native";
import { useSelector } from "react-redux";
import { useTheme } from "@/components/use_theme";
import type { MessageFormatter } from "@/i18n/formatter";
import { useFormatter } from "@/i18n/formatter_context";
import { prefersReducedMotion } from "@/platform/reduced_motion";
import { getUsersTyping } from "@/selectors/typing";
import type { StoreState } from "@/state/types/store";

const HEIGHT = 20;

interface TypingIndicatorProps {
  channelId: string;
  rootId: string;
}

function describe(names: readonly string[], { formatMessage }: MessageFormatter): string {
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
  const names = useSelector((state: StoreState) => getUsersTyping(state, channelId, rootId));
  const isTyping = names.length > 0;
  const wasTyping = useRef(isTyping);
  const [height] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (isTyping === wasTyping.current) {
      return;
    }
    wasTyping.current = isTyping;
    Animated.timing(height, {
      toValue: isTyping ? HEIGHT : 0,
      duration: prefersReducedMotion() ? 0 : isTyping ? 200 : 400,
      useNativeDriver: false,
    }).start();
  }, [isTyping]);
  return (
    <Animated.View role="status" style={{ height, paddingHorizontal: 22, overflow: "hidden" }}>
      <Text numberOfLines={1} style={{ fontSize: 11, lineHeight: HEIGHT, color: centerChannelColor }}>
        {describe(names, formatter)}
      </Text>
    </Animated.View>
  );
}
