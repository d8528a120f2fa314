import { type StyleProp, Text, type TextStyle } from "react-native";
import { useDispatch, useSelector, useStore } from "react-redux";
import { joinChannel } from "@/actions/channels/channel_members";
import { handleSelectChannel } from "@/actions/channels/channel_view";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import { useFormatter } from "@/i18n/formatter_context";
import { findByName } from "@/model/markdown/find_by_name";
import type { ChannelRecord } from "@/model/types/channels";
import { PressableText } from "@/platform/views/pressable_text";
import { getChannelsNameMapInCurrentTeam } from "@/selectors/channels";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { toVisibleText } from "@/utils/visible_text";

/** What a post tells of the channels that it names: one that the user isn't in has no id. */
export type MentionedChannel = Pick<ChannelRecord, "display_name"> & Partial<ChannelRecord>;

export type ChannelMentions = Readonly<Record<string, MentionedChannel>>;

interface ChannelLinkProps {
  channelName: string;
  channelMentions?: ChannelMentions;
  linkStyle?: StyleProp<TextStyle>;
  textStyle?: StyleProp<TextStyle>;
  /** Called after the switch. */
  onChannelLinkPress?: (channel: MentionedChannel) => void;
}

/** An integration can put anything into the fields of its posts. */
function findIn(mentions: ChannelMentions | undefined, name: string): MentionedChannel | undefined {
  const channel = mentions && Object.hasOwn(mentions, name) ? mentions[name] : undefined;
  return typeof channel?.display_name === "string" ? channel : undefined;
}

export function ChannelLink({
  channelName,
  channelMentions,
  linkStyle,
  textStyle,
  onChannelLinkPress,
}: ChannelLinkProps) {
  const formatter = useFormatter();
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<StoreState>();
  const channel = useSelector((state: StoreState) =>
    findByName<MentionedChannel>(
      channelName,
      "_-",
      (name) => getChannelsNameMapInCurrentTeam(state)[name] ?? findIn(channelMentions, name),
    ),
  );
  if (!channel) {
    return <Text style={textStyle}>{`~${channelName}`}</Text>;
  }

  const join = async (): Promise<MentionedChannel | undefined> => {
    const state = getState();
    const joined = await dispatch(
      joinChannel(getCurrentUserId(state), getCurrentTeamId(state), "", channelName),
    );
    if (!joined.data) {
      const fallback = { id: "mobile.join_channel.error" };
      alertErrorWithFallback(formatter, joined.error, fallback, { displayName: channel.display_name });
    }
    return joined.data?.channel;
  };
  const open = async () => {
    const target = channel.id ? channel : await join();
    if (target?.id) {
      void dispatch(handleSelectChannel(target.id));
      onChannelLinkPress?.(target);
      await closeScreensAbove();
    }
  };
  return (
    <Text style={textStyle}>
      <PressableText style={linkStyle} onPress={() => void open()}>
        {`~${toVisibleText(channel.display_name)}`}
      </PressableText>
      {channel.name && channelName.slice(channel.name.length)}
    </Text>
  );
}
