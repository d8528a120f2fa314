/*
 * Draws a team as its icon, or as two letters on a box in sidebar colours. The store supplies the
 * team, the time of its last icon change goes into the picture's address, and the image cache
 * turns that address into a location to draw. The letters stand in while that location is still
 * unknown and after it fails to draw.
 */
import { useState } from "react";
import { type ImageStyle, type StyleProp, Text, type TextStyle, View, type ViewStyle } from "react-native";
import { Vadivi4 } from "@/client/vadivi4";
import { useSelector } from "@/components/store_hooks";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useCachedImage } from "@/components/use_cached_image";
import { useTheme } from "@/components/use_theme";
import { Picture } from "@/platform/views/picture";
import { getTeam } from "@/selectors/teams";

interface TeamIconProps {
  teamId: string;
  /** Sets the size too. */
  styleContainer?: StyleProp<ViewStyle>;
  styleText?: StyleProp<TextStyle>;
  styleImage?: StyleProp<ImageStyle>;
}

/**
 * Spreading splits by code point, so a leading emoji made of a surrogate pair isn't cut in half.
 * "design team" gives "DE", and an empty name gives no letters.
 */
const getInitials = (name: string): string => [...name].slice(0, 2).join("").toUpperCase();

/** The team's picture, or the first letters of its name. */
export function TeamIcon({ teamId, styleContainer, styleText, styleImage }: TeamIconProps) {
  const styles = getStyles(useTheme());
  const team = useSelector((state) => getTeam(state, teamId));
  // Without this time, or with 0, no picture is asked for.
  const changedAt = team?.last_team_icon_update;
  const picture = useCachedImage(changedAt ? Vadivi4.getTeamIconUrl(teamId, changedAt) : undefined);
  // Holds the location that failed rather than a flag, so a picture at another location is tried
  // without any reset.
  const [broken, setBroken] = useState<string>();
  return (
    <View style={[styles.box, styleContainer]} aria-hidden>
      {picture && picture !== broken ? (
        <Picture uri={picture} onError={() => setBroken(picture)} style={[styles.picture, styleImage]} />
      ) : (
        <Text style={[styles.initials, styleText]}>{getInitials(team?.display_name ?? "")}</Text>
      )}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ sidebarText, sidebarBg }) => ({
  box: {
    width: 30,
    height: 30,
    borderRadius: 2,
    overflow: "hidden",
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: sidebarText,
  },
  picture: { width: "100%", height: "100%" },
  initials: { fontFamily: "OpenSans", fontSize: 15, fontWeight: "600", color: sidebarBg },
}));
