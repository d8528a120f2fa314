import { changeOpacity } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { General } from "@/model/constants/general";
import type { ThemeRecord } from "@/model/types/preferences";
import type { UserStatus } from "@/model/types/users";
import { Path, Svg } from "@/platform/views/svg";

const DISC = "M8 1.5a6.5 6.5 0 1 0 0 13 6.5 6.5 0 1 0 0-13z";
const RING = `${DISC}M8 3.7a4.3 4.3 0 1 1 0 8.6 4.3 4.3 0 1 1 0-8.6z`;

/** The signs are cut out of the disc, so that no status is told by its colour alone. */
const looks: Record<UserStatus, { drawing: string; color?: keyof ThemeRecord }> = {
  online: { drawing: `${DISC}M7.1 11.3 4.2 8.4l1.1-1.1 1.8 1.8 3.7-3.7 1.1 1.1z`, color: "onlineIndicator" },
  away: { drawing: `${DISC}M7.2 4h1.6v3.7l2.6 1.5-.8 1.4-3.4-2z`, color: "awayIndicator" },
  dnd: { drawing: `${DISC}M4.6 7.1h6.8v1.8H4.6z`, color: "dndIndicator" },
  offline: { drawing: RING },
  ooo: { drawing: RING },
};

export interface StatusIconProps {
  size?: number;
  /** "offline" unless given. Of somebody who is blocked, nothing is told. */
  status?: UserStatus | typeof General.BLOCKED;
  /** For backgrounds other than that of the messages. */
  offlineColor?: string;
}

export function StatusIcon({ size = 14, status = "offline", offlineColor }: StatusIconProps) {
  const theme = useTheme();
  if (status === General.BLOCKED) {
    return null;
  }
  const { drawing, color } = looks[status] ?? looks.offline;
  const gray = offlineColor ?? changeOpacity(theme.centerChannelColor, 0.3);
  return (
    <Svg width={size} height={size} viewBox="0 0 16 16" aria-hidden>
      <Path d={drawing} fillRule="evenodd" fill={color ? theme[color] : gray} />
    </Svg>
  );
}
