/*
 * Renders a small translated label in the theme's text colour on a faint tint of the same colour,
 * or nothing when it is switched off.
 */
import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { t } from "@/i18n/message";
import type { ThemeRecord } from "@/model/types/preferences";

/** Marks automatic replies like what a bot writes. */
const TEXTS = { bot: t("post_info.bot"), auto_responder: t("post_info.auto_responder") };

interface BotBadgeProps {
  show?: boolean;
  /**
   * Tied to the keys of TEXTS, so a new kind needs its message there first.
   */
  kind?: keyof typeof TEXTS;
  theme: ThemeRecord;
}

export function BotBadge({ show = true, kind = "bot", theme }: BotBadgeProps) {
  return show ? <LocalizedText id={TEXTS[kind]} style={getStyles(theme).badge} /> : null;
}

/**
 * May stand below the component, because it is first called when a badge renders.
 */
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
