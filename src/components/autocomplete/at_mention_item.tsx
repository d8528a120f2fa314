/*
 * Draws one row of the people suggestions in two passes: first the name alone, then the name
 * between the picture and the spoken status.
 */
import { useDeferredValue } from "react";
import { Text } from "react-native";
import { SpokenStatusOf } from "@/components/profile_picture/spoken_status";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { useSelector } from "@/components/store_hooks";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { displayUsername } from "@/model/people/user_utils";
import { getUser } from "@/selectors/users";

/** A suggested person. */
export function AtMentionItem({ userId }: { userId: string }) {
  const styles = getStyles(useTheme());
  // The deferred value below is false in the first render and true in a second one of low
  // priority, which further typing can interrupt.
  const name = useSelector((state) => displayUsername(getUser(state, userId), undefined, false));
  // The names show with the character that was typed. Pictures take longer to draw.
  const hasPicture = useDeferredValue(true, false);
  return (
    <>
      {hasPicture && <UserAvatar userId={userId} size={20} statusSize={10} />}
      <Text numberOfLines={1} style={[styles.text, !hasPicture && styles.alone]}>
        {name}
      </Text>
      {hasPicture && <SpokenStatusOf userId={userId} />}
    </>
  );
}

/**
 * Without a picture, the margin is 30 instead of 8. The 22 in between hold the place of the
 * picture of size 20, so the name hardly shifts.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  text: { flex: 1, marginLeft: 8, fontSize: 15, color: centerChannelColor },
  alone: { marginLeft: 30 },
}));
