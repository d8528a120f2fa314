/*
 * Draws a banner with an icon, a title and a line of text, and follows the notification when
 * pressed. The icon is chosen from the notification's data together with the store, and the texts
 * come from getNotificationTexts. A press takes the banner away first and then either calls onOpen
 * or loads what the notification is about.
 */
import icon from "@assets/images/icon.png";
import { Image, StyleSheet, Text, View } from "react-native";
import { shallowEqual } from "react-redux";
import { loadFromPushNotification } from "@/actions/live/push_notifications";
import { Navigator } from "@/components/navigator/navigator";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { Touchable } from "@/components/touchable";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { Picture } from "@/platform/views/picture";
import { getNotificationTexts } from "@/screens/notification/notification_texts";
import { getConfig } from "@/selectors/general";
import { getUser } from "@/selectors/users";

/**
 * Shared by the avatar and the styles below, so that each kind of icon takes the same room and the
 * texts start at the same place.
 */
const ICON_SIZE = 33;

/**
 * The first match wins. A webhook's post shows its own picture, or a plug if it brings none,
 * provided that the server allows such icons and the post does not ask for the user's. Otherwise a
 * sender found in the store shows their avatar, and anyone else the app's icon. The data holds
 * only strings, hence the comparison with "true".
 */
function NotificationIcon({ data }: { data: Record<string, string> }) {
  const { sender_id = "", from_webhook, use_user_icon, override_icon_url } = data;
  // Selecting a boolean instead of the user means that a change to the sender's profile does not
  // by itself render the icon again.
  const isSenderKnown = useSelector((state) => getUser(state, sender_id) !== undefined);
  const allowsOwnIcons = useSelector((state) => getConfig(state).EnablePostIconOverride === "true");
  if (from_webhook && allowsOwnIcons && use_user_icon !== "true") {
    return override_icon_url ? (
      <Picture uri={override_icon_url} style={styles.icon} />
    ) : (
      <View style={[styles.icon, styles.webhook]}>
        <VectorIcon type="fontawesome" name="plug" size={16} style={styles.plug} />
      </View>
    );
  }
  return isSenderKnown ? (
    <UserAvatar userId={sender_id} size={ICON_SIZE} showStatus={false} />
  ) : (
    <Image source={icon} style={styles.icon} />
  );
}

/** Tells at the top of the window of something that has come meanwhile, such as a message; a press leads there. */
export function Notification({ notification, onOpen }: ScreenProps["Notification"]) {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  // The selector builds a new object at every run. shallowEqual compares title and body by value;
  // without it each change in the store would render the banner again.
  const { title, body } = useSelector(
    (state) => getNotificationTexts(state, notification, formatter),
    shallowEqual,
  );
  // onOpen takes the place of the usual loading rather than adding to it. A local notification
  // without onOpen has nothing to load, so a press merely closes the banner.
  const open = () => {
    Navigator.dismissInAppNotification();
    if (onOpen) {
      onOpen();
    } else if (!notification.localNotification) {
      void dispatch(loadFromPushNotification(notification));
    }
  };
  // A missing and an empty message both draw nothing. The check has to stay below the hooks, which
  // must run at every render.
  if (!notification.message) {
    return null;
  }
  return (
    <Touchable onPress={open} style={styles.banner} pressedStyle={styles.pressed}>
      <NotificationIcon data={notification.data} />
      <View style={styles.texts}>
        {title !== "" && (
          <Text numberOfLines={1} style={[styles.text, styles.title]}>
            {title}
          </Text>
        )}
        <Text numberOfLines={1} style={styles.text}>
          {body}
        </Text>
      </View>
    </Touchable>
  );
}

/**
 * The height is fixed: title and body take one line of 20 each, 40 of the 68 at normal text size,
 * and the row centres them.
 */
const styles = StyleSheet.create({
  banner: {
    height: 68,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 16,
    backgroundColor: "rgba(0, 0, 0, 0.9)",
  },
  pressed: { backgroundColor: "#000000" },
  texts: { flex: 1 },
  text: { fontSize: 14, lineHeight: 20, color: "#ffffff" },
  title: { fontWeight: "600" },
  icon: { width: ICON_SIZE, height: ICON_SIZE, borderRadius: ICON_SIZE / 2 },
  webhook: { alignItems: "center", justifyContent: "center", borderWidth: 1, borderColor: "#ffffff" },
  plug: { color: "#ffffff" },
});
