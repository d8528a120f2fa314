import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import type { ThemeRecord } from "@/model/types/preferences";

interface BotBadgeProps {
  show?: boolean;
  theme: ThemeRecord;
}

export function BotBadge({ show = true, theme }: BotBadgeProps) {
  return show ? (
    <LocalizedText id="post_info.bot" defaultMessage="BOT" style={getStyles(theme).badge} />
  ) : null;
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  badge: {
    flexShrink: 0,
    alignSelf: "center",
    marginLeft: 6,
    paddingHorizontal: 4,
    paddingVertical: 1,
    borderRadius: 2,
    overflow: "hidden",
    fontSize: 10,
    lineHeight: 14,
    fontWeight: "600",
    color: centerChannelColor,
    backgroundColor: changeOpacity(centerChannelColor, 0.15),
  },
}));
