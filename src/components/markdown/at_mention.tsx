/*
 * Draws a mention of a user as pressable text, or as plain text when the name belongs to nobody in
 * the store. A press opens the profile unless onMentionPress takes its place, and a long press
 * offers the mention for copying.
 */
import { type StyleProp, Text, type TextStyle } from "react-native";
import { showCopySheet } from "@/components/show_copy_sheet";
import { showUserProfile } from "@/components/show_user_profile";
import { useSelector } from "@/components/store_hooks";
import { findByName } from "@/model/markdown/find_by_name";
import { displayUsername } from "@/model/people/user_utils";
import { PressableText } from "@/platform/views/pressable_text";
import { textRun } from "@/platform/views/text_run";
import { getMentionedUser } from "@/selectors/users";
import { useTapGuard } from "@/utils/tap_guard";

interface AtMentionProps {
  mentionName: string;
  mentionStyle?: StyleProp<TextStyle>;
  textStyle?: StyleProp<TextStyle>;
  /** Takes the place of the profile. */
  onMentionPress?: () => void;
}

export function AtMention({ mentionName, mentionStyle, textStyle, onMentionPress }: AtMentionProps) {
  // Selects the matching part of the name and not the user, because its length tells where the
  // mention ends. If "Anna." is matched as "anna", slice(4) leaves the "." to be drawn behind the
  // pressable text.
  const name = useSelector((state) =>
    findByName(mentionName.toLowerCase(), "._-", (part) => getMentionedUser(state, part) && part),
  );
  const user = useSelector((state) => name && getMentionedUser(state, name));
  const showProfile = useTapGuard(showUserProfile);
  if (!name || !user) {
    return <Text style={textStyle}>{`@${mentionName}`}</Text>;
  }
  // What gets copied is the username, even where the display name is shown.
  const copy = { id: "mobile.mention.copy_mention", defaultMessage: "Copy Mention" };
  return (
    <Text style={textStyle}>
      <PressableText
        style={mentionStyle}
        onPress={onMentionPress ?? (() => showProfile(user.id))}
        onLongPress={() => showCopySheet(copy, `@${user.username}`)}
      >
        {`@${displayUsername(user)}`}
      </PressableText>
      {textRun(mentionName.slice(name.length))}
    </Text>
  );
}
