/*
 * Draws the top block of the info screen from the details that ChannelInfo spreads into it. A
 * title line with icon, name and status comes first; purpose, header text, the note on linked
 * groups and the line about the creator follow only where there is something to say. It keeps no
 * state of its own, but passes on whose presence is on display.
 */
import { Text, View } from "react-native";
import { ChannelIcon, showsStatus } from "@/components/channel_icon";
import { DateText } from "@/components/date_text";
import { LocalizedText } from "@/components/localized_text";
import { Markdown } from "@/components/markdown/markdown";
import { SpokenStatus } from "@/components/profile_picture/spoken_status";
import { useShownPresence } from "@/components/profile_picture/use_shown_presence";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { ChannelDetails } from "@/screens/channel_info/channel_details";
import { toName } from "@/utils/visible_text";

/**
 * The icon gets the member count less one: 5 becomes 4. A count of 0 or one not known yet goes
 * through unchanged, because the && stops there before anything is subtracted.
 */
type ChannelInfoHeaderProps = Pick<ChannelDetails, "channel" | "creatorName" | "memberCount" | "isBot">;

/** Says what the channel is called, what it is for and where it comes from. */
export function ChannelInfoHeader({ channel, creatorName, memberCount, isBot }: ChannelInfoHeaderProps) {
  // create_at appears only together with the creator's name, so the whole line is missing until
  // that profile is in the store.
  const { type, status, display_name, purpose, header, create_at, delete_at, group_constrained } = channel;
  const styles = getStyles(useTheme());
  // One answer decides about both the presence asked for and the spoken status, so the two go
  // together. Any delete_at other than 0 counts as archived.
  const hasStatus = showsStatus({ type, isArchived: delete_at !== 0, isBot });
  // Hooks can't be called conditionally, so a channel that shows no status passes undefined where
  // the teammate's id would stand.
  useShownPresence(hasStatus ? channel.teammate_id : undefined);
  return (
    <View style={styles.block}>
      <View style={styles.title}>
        <ChannelIcon
          isInfo
          size={16}
          type={type}
          status={status}
          isArchived={delete_at !== 0}
          isBot={isBot}
          membersCount={memberCount && memberCount - 1}
        />
        <Text numberOfLines={1} role="heading" aria-level={2} style={styles.name}>
          {toName(display_name)}
        </Text>
        {hasStatus && <SpokenStatus status={status} />}
      </View>
      {purpose !== "" && (
        <View style={styles.section}>
          <LocalizedText id="channel_info.purpose" defaultMessage="Purpose:" style={styles.sectionTitle} />
          <Markdown value={purpose} baseTextStyle={styles.text} />
        </View>
      )}
      {header !== "" && (
        <View style={styles.section}>
          <LocalizedText id="channel_info.header" defaultMessage="Header:" style={styles.sectionTitle} />
          <Markdown value={header} baseTextStyle={styles.text} />
        </View>
      )}
      {group_constrained && (
        <LocalizedText
          id="mobile.routes.channelInfo.groupManaged"
          defaultMessage="Members are managed by linked groups"
          style={styles.note}
        />
      )}
      {creatorName && (
        <Text style={styles.note}>
          <LocalizedText
            id="mobile.routes.channelInfo.createdBy"
            defaultMessage="Created by {creator} on "
            values={{ creator: toName(creatorName) }}
          />
          <DateText value={create_at} year="numeric" month="long" day="2-digit" />
        </Text>
      )}
    </View>
  );
}

/**
 * The name takes the width that icon and status leave over. Being limited to one line, a long name
 * is cut short there instead of pushing the status off the row.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  block: {
    padding: 15,
    gap: 15,
    borderBottomWidth: 1,
    borderBottomColor: changeOpacity(centerChannelColor, 0.1),
    backgroundColor: centerChannelBg,
  },
  title: { flexDirection: "row", alignItems: "center" },
  name: { flex: 1, fontSize: 15, fontWeight: "600", color: centerChannelColor },
  section: { gap: 4 },
  sectionTitle: { fontSize: 13, fontWeight: "600", color: centerChannelColor },
  text: { fontSize: 13, color: centerChannelColor },
  note: { fontSize: 12, color: fadeText(centerChannelColor) },
}));
