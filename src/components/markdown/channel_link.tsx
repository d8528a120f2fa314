import { type StyleProp, Text, type TextStyle } from "react-native";
import { joinChannel } from "@/actions/channels/channel_members";
import { handleSelectChannel } from "@/actions/channels/channel_view";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import { NO_CHANNEL } from "@/components/opening_failures";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { findByName } from "@/model/markdown/find_by_name";
import type { ChannelRecord } from "@/model/types/channels";
import { PressableText } from "@/platform/views/pressable_text";
import { getChannelsNameMapInCurrentTeam } from "@/selectors/channels";
import { getCurrentChannelId, getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { useTapGuard } from "@/utils/tap_guard";
import { toVisibleText } from "@/utils/visible_text";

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
  const channel = mentions && Object.hasOwn(mentions, name) ? mentions[name] : undefined;
  return typeof channel?.display_name === "string" ? channel : undefined;
}

export function ChannelLink({ channelName, channelMentions, linkStyle }: ChannelLinkProps) {
  const formatter = useFormatter();
  const dispatch = useDispatch();
  const { getState } = useStore();
  const channel = useSelector((state) =>
    findByName<MentionedChannel>(
      channelName,
      "_-",
      (name) => getChannelsNameMapInCurrentTeam(state)[name] ?? findIn(channelMentions, name),
    ),
  );
  const join = async (displayName: string): Promise<MentionedChannel | undefined> => {
    const state = getState();
    const joined = await dispatch(
      joinChannel(getCurrentUserId(state), getCurrentTeamId(state), "", channelName),
    );
    if (!joined.data) {
      alertErrorWithFallback(formatter, joined.error, NO_CHANNEL, { displayName });
    }
    return joined.data?.channel;
  };
  const open = useTapGuard(async (named: MentionedChannel) => {
    const fromId = getCurrentChannelId(getState());
    const target = named.id ? named : await join(named.display_name);
    // While the channel was joined, the user may have gone elsewhere.
    if (target?.id && getCurrentChannelId(getState()) === fromId) {
      await Promise.all([dispatch(handleSelectChannel(target.id)), closeScreensAbove()]);
      AppEventEmitter.emit("channel_visited", target.id);
    }
  });
  if (!channel) {
    return <Text>{`~${channelName}`}</Text>;
  }
  return (
    <Text>
      <PressableText style={linkStyle} onPress={() => open(channel)}>
        {`~${toVisibleText(channel.display_name)}`}
      </PressableText>
      {channel.name && channelName.slice(channel.name.length)}
    </Text>
  );
}
