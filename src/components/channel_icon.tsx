/*
 * Picks and draws the small sign that goes with a channel. A glyph for a state or for a private
 * channel comes before anything else; without one, the type decides between the app's logo, a box
 * with the number of members and a person's status. The test for the status asks the same glyph
 * function, so callers learn what will be drawn without knowing the order of the cases.
 */
import { StyleSheet, Text, View } from "react-native";
import { AppLogo } from "@/components/app_logo";
import { StatusIcon, type StatusIconProps } from "@/components/profile_picture/status_icon";
import { changeOpacity, fadeText } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { General } from "@/model/constants/general";
import type { ChannelType } from "@/model/types/channels";
import type { ThemeRecord } from "@/model/types/preferences";

interface ChannelIconProps {
  type: ChannelType;
  isArchived: boolean;
  isBot: boolean;
  /** Of the other person in a conversation of two. */
  status?: StatusIconProps["status"];
  /** In a group conversation. */
  membersCount?: number;
  /**
   * Side of the square, 12 if left out. The number in the group box shrinks and grows with it.
   */
  size?: number;
  hasDraft?: boolean;
  isActive?: boolean;
  isUnread?: boolean;
  /** On the background of the messages instead of the drawer's. */
  isInfo?: boolean;
}

type Looks = Pick<ChannelIconProps, "isActive" | "isUnread" | "isInfo">;

/**
 * The first match wins: on the info background neither activity nor unread posts matter, and a
 * channel that is both active and unread gets the active colour. Only one that is none of these is
 * faded.
 */
function getColor(theme: ThemeRecord, { isActive, isUnread, isInfo }: Looks): string {
  if (isInfo) {
    return theme.centerChannelColor;
  }
  if (isActive) {
    return theme.sidebarTextActiveColor;
  }
  return isUnread ? theme.sidebarUnreadText : fadeText(theme.sidebarText);
}

/**
 * The order matters: an archived bot channel shows the archive box, and a private channel with a
 * draft shows the pencil instead of its lock. Undefined leaves the choice to the channel type.
 */
function getGlyph({ type, isArchived, isBot, hasDraft }: ChannelIconProps): Icon | undefined {
  if (isArchived) {
    return { type: "fontawesome", name: "archive" };
  }
  if (isBot) {
    return { type: "fontawesome5", name: "robot" };
  }
  if (hasDraft) {
    return { type: "fontawesome", name: "pencil" };
  }
  return type === General.PRIVATE_CHANNEL ? { type: "fontawesome", name: "lock" } : undefined;
}

/** Whether the icon is the status of the other person in a conversation of two. */
export const showsStatus = (
  props: Pick<ChannelIconProps, "type" | "isArchived" | "isBot" | "hasDraft">,
): boolean => !getGlyph(props) && props.type !== General.OPEN_CHANNEL && props.type !== General.GM_CHANNEL;

/** Tells what kind of channel it is, and in a conversation of two whether the other person is there. */
export function ChannelIcon(props: ChannelIconProps) {
  const theme = useTheme();
  const { type, isInfo, status, membersCount, size = 12 } = props;
  const color = getColor(theme, props);
  // Colours the logo in full and the offline status at half strength. Unlike the colour above, it
  // doesn't change when the channel is active or unread.
  const background = isInfo ? theme.centerChannelColor : theme.sidebarText;
  const glyph = getGlyph(props);

  const drawKind = () => {
    if (glyph) {
      return <VectorIcon {...glyph} size={size} style={{ color }} />;
    }
    // A private channel never gets this far, as it has at least its lock. What is neither open nor
    // a group falls through to the status, which has to agree with showsStatus.
    switch (type) {
      case General.OPEN_CHANNEL:
        return <AppLogo width={size} height={size} color={background} />;
      case General.GM_CHANNEL:
        // At the default size of 12 the number is written 6 high in a line of 10, which just fits
        // between the two borders of 1.
        return (
          <View style={[styles.group, { borderColor: color }]}>
            <Text style={[styles.count, { color, fontSize: size - 6, lineHeight: size - 2 }]}>
              {membersCount}
            </Text>
          </View>
        );
      default:
        return <StatusIcon size={size} status={status} offlineColor={changeOpacity(background, 0.5)} />;
    }
  };
  return (
    <View style={[styles.icon, { width: size, height: size }]} aria-hidden>
      {drawKind()}
    </View>
  );
}

const styles = StyleSheet.create({
  icon: { marginRight: 12, alignItems: "center", justifyContent: "center" },
  group: { alignSelf: "stretch", flex: 1, borderWidth: 1, borderRadius: 2, alignItems: "center" },
  count: { fontWeight: "600" },
});
