/*
 * Draws a channel's name as a link that visits the channel, or as plain text when no channel
 * matches. ChannelLink looks among the channels of the current team first and then, through
 * findIn, among those that came with the post. What it finds gives both the shown name and the
 * target of the visit.
 */
import { type StyleProp, Text, type TextStyle } from "react-native";
import { enterChannel } from "@/actions/channels/channel_visits";
import { useSelector } from "@/components/store_hooks";
import { useVisit } from "@/components/use_visit";
import { findByName } from "@/model/markdown/find_by_name";
import type { ChannelRecord } from "@/model/types/channels";
import { PressableText } from "@/platform/views/pressable_text";
import { textRun } from "@/platform/views/text_run";
import { getChannelsNameMapInCurrentTeam } from "@/selectors/channels";
import { useTapGuard } from "@/utils/tap_guard";
import { toName } from "@/utils/visible_text";

/** What a post tells of the channels that it names: one that the user isn't in has no id. */
type MentionedChannel = Pick<ChannelRecord, "display_name"> & Partial<ChannelRecord>;

export type ChannelMentions = Readonly<Record<string, MentionedChannel>>;

interface ChannelLinkProps {
  channelName: string;
  channelMentions?: ChannelMentions;
  linkStyle?: StyleProp<TextStyle>;
}

/** An integration can put anything into the fields of its posts. */
function findIn(mentions: ChannelMentions | undefined, name: string): MentionedChannel | undefined {
  // Object.hasOwn keeps a name such as "constructor" from finding what every object inherits.
  const channel = mentions && Object.hasOwn(mentions, name) ? mentions[name] : undefined;
  // Checked at run time in spite of the type, since the display name is drawn and a value of
  // another kind would break that.
  return typeof channel?.display_name === "string" ? channel : undefined;
}

export function ChannelLink({ channelName, channelMentions, linkStyle }: ChannelLinkProps) {
  const { visit } = useVisit();
  const channel = useSelector((state) =>
    findByName<MentionedChannel>(
      channelName,
      "_-",
      (name) => getChannelsNameMapInCurrentTeam(state)[name] ?? findIn(channelMentions, name),
    ),
  );
  const open = useTapGuard((named: MentionedChannel) =>
    visit({ find: enterChannel(named.id, channelName), displayName: named.display_name }),
  );
  if (!channel) {
    return <Text>{`~${channelName}`}</Text>;
  }
  // When toName leaves nothing of the display name, the name from the text is shown. If
  // "town-square_" is matched by the channel "town-square", slice(11) leaves "_" to be drawn
  // behind the link.
  return (
    <Text>
      <PressableText style={linkStyle} onPress={() => open(channel)}>
        {`~${toName(channel.display_name) || channelName}`}
      </PressableText>
      {channel.name && textRun(channelName.slice(channel.name.length))}
    </Text>
  );
}
