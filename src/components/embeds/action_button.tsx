/*
 * A button that sends its press to an integration and stays silent unless that fails, when an
 * alert appears under the button's name. Emojis in the name are drawn as images within the text.
 */
import { Text } from "react-native";
import { doPostActionWithCookie } from "@/actions/integrations/integrations";
import { alertError } from "@/components/alert_host/error_alerts";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { join } from "@/components/join";
import { useDispatch } from "@/components/store_hooks";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { splitAtEmojis } from "@/model/emojis/emoji_utils";
import { useTapGuard } from "@/utils/tap_guard";
import { toName } from "@/utils/visible_text";

/** Integrations take a while to answer, and people press again. */
const GUARD_MS = 4000;

interface ActionButtonProps {
  id: string;
  name: string;
  /**
   * Passed on unread with the press; if absent, an empty string goes instead.
   */
  cookie?: string;
  postId: string;
}

export function ActionButton({ id, name, cookie = "", postId }: ActionButtonProps) {
  const dispatch = useDispatch();
  const styles = getStyles(useTheme());
  // The guard is given 4000 ms, so that impatient taps do not each send the action again.
  const press = useTapGuard(async () => {
    const { error } = await dispatch(doPostActionWithCookie(postId, id, cookie));
    // A failure comes back as a value in the result, so it has to be looked at here.
    if (error) {
      alertError(toName(name), error);
    }
  }, GUARD_MS);
  // The parts of a name have no ids, so an emoji's place among them is its key. It gets the text's
  // style as well, to match the words around it.
  return (
    <Touchable onPress={press} style={styles.button}>
      <Text style={styles.text}>
        {join(
          splitAtEmojis(toName(name)).map((part, place) =>
            typeof part === "string" ? part : <EmojiImage key={place} {...part} textStyle={styles.text} />,
          ),
        )}
      </Text>
    </Touchable>
  );
}

const getStyles = makeStyleSheetFromTheme(({ buttonBg, buttonColor }) => ({
  button: {
    minHeight: 44,
    paddingHorizontal: 15,
    paddingVertical: 5,
    borderRadius: 4,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: buttonBg,
  },
  text: { fontSize: 14, lineHeight: 20, fontWeight: "600", textAlign: "center", color: buttonColor },
}));
