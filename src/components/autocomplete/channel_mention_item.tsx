/*
 * Draws the rows for suggested channels, one form for those of a team and one for conversations.
 * Both are given just an id and read the channel from the store, so a row follows later changes to
 * it.
 */
import { Text } from "react-native";
import { BotBadge } from "@/components/profile_picture/bot_badge";
import { useSelector } from "@/components/store_hooks";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { getUserIdFromChannelName, isDirectChannel } from "@/model/channels/channel_utils";
import { textRun } from "@/platform/views/text_run";
import { getAllChannels, getCurrentUserId } from "@/selectors/common";
import { getUser } from "@/selectors/users";

interface ChannelMentionItemProps {
  channelId: string;
}

/** A suggested channel of a team. */
export function ChannelMentionItem({ channelId }: ChannelMentionItemProps) {
  const styles = getStyles(useTheme());
  const channel = useSelector((state) => getAllChannels(state)[channelId]);
  return (
    <Text numberOfLines={1} style={styles.text}>
      {textRun(channel?.display_name ?? "")}
      <Text style={styles.name}>{` (~${channel?.name})`}</Text>
    </Text>
  );
}

/** A suggested conversation, named after the people in it. */
export function ConversationItem({ channelId }: ChannelMentionItemProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const channel = useSelector((state) => getAllChannels(state)[channelId]);
  // False until everything needed is known: the channel has to be in the store and be a direct
  // one, and the other person's id, taken from its name, has to belong to a loaded user. The order
  // of the tests keeps group conversations from being read as a pair of ids.
  const isBot = useSelector(
    (state) =>
      channel !== undefined &&
      isDirectChannel(channel) &&
      getUser(state, getUserIdFromChannelName(getCurrentUserId(state), channel.name))?.is_bot === true,
  );
  return (
    <>
      <Text numberOfLines={1} style={styles.conversation}>{`@${channel?.display_name}`}</Text>
      <BotBadge show={isBot} theme={theme} />
    </>
  );
}

/**
 * A conversation only shrinks and does not grow, so the badge follows right after the name. The
 * text of a team's channel fills the row.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  text: { flex: 1, fontSize: 15, color: centerChannelColor },
  conversation: { flexShrink: 1, fontSize: 15, color: centerChannelColor },
  name: { color: fadeText(centerChannelColor) },
}));
