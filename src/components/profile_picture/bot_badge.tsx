import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import type { ThemeRecord } from "@/model/types/preferences";

interface BotBadgeProps {
  show?: boolean;
  /** Marks automatic replies like what a bot writes. */
  kind?: "bot" | "auto_responder";
  theme: ThemeRecord;
}

export function BotBadge({ show = true, kind = "bot", theme }: BotBadgeProps) {
  return show ? <LocalizedText id={`post_info.${kind}`} style={getStyles(theme).badge} /> : null;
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
