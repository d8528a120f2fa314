/*
 * Shows a user's picture, name and details, with rows for writing to them and for links from the
 * build configuration. The outer component finds the record and looks after the bar buttons; the
 * inner one is mounted only when there is a record, so its hooks can count on it. For a bot it
 * also requests the account from which the details take their description. While a visit to the
 * direct channel is under way, a spinner replaces the page.
 */
import { useEffect } from "react";
import { ScrollView, Text, View } from "react-native";
import { makeDirectChannel } from "@/actions/channels/conversation_view";
import { loadBot } from "@/actions/people/bots";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { NO_DIRECT_CHANNEL } from "@/components/opening_failures";
import { BotBadge } from "@/components/profile_picture/bot_badge";
import { SpokenStatusOf } from "@/components/profile_picture/spoken_status";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { openWebPage } from "@/components/settings/open_web_page";
import { SettingsMenuRow } from "@/components/settings/settings_menu";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useVisit } from "@/components/use_visit";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { displayUsername } from "@/model/people/user_utils";
import type { UserRecord } from "@/model/types/users";
import { BuildConfig } from "@/platform/build_config";
import { ProfileDetails } from "@/screens/user_profile/profile_details";
import { getCurrentUserId } from "@/selectors/common";
import { getUser } from "@/selectors/users";
import { useTapGuard } from "@/utils/tap_guard";

const ICON_SIZE = 15;

const EDIT = { id: "mobile.routes.user_profile.edit", defaultMessage: "Edit" };

/** Who somebody is, and the way to write to them. */
export function UserProfile({ userId, fromSettings = false }: ScreenProps["UserProfile"]) {
  const user = useSelector((state) => getUser(state, userId));
  const isOwn = useSelector(getCurrentUserId) === userId;
  const { dismissModal, push, setButtons } = useScreen();
  // Only the user's own profile gets this button. Its id is what links it to the handler
  // registered below.
  useEffect(() => {
    if (isOwn) {
      setButtons({ right: { id: "edit-profile", title: EDIT } });
    }
  }, [setButtons, isOwn]);
  // The button doesn't wait for the record, so a tap before there is one does nothing.
  const edit = useTapGuard(() => {
    if (user) {
      push({
        screen: "EditProfile",
        title: { id: "mobile.routes.edit_profile", defaultMessage: "Edit Profile" },
        passProps: { currentUser: user, commandType: "Push" },
      });
    }
  });
  // Spreading false adds no keys, so "close-settings" is handled only if the profile was opened
  // from the settings.
  useScreenEvents({
    barButtons: {
      "edit-profile": edit,
      ...(fromSettings && { "close-settings": () => void dismissModal() }),
    },
  });
  // Draws nothing until the store has the user.
  return user && <KnownUser user={user} />;
}

function KnownUser({ user }: { user: UserRecord }) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const dispatch = useDispatch();
  const { isUnderWay, visit } = useVisit();
  // The comparison turns a missing flag into false, which gives the effect and the badge a real
  // boolean.
  const isBot = user.is_bot === true;
  // ProfileDetails reads the bot's description from the store and doesn't request it. Other users
  // cause no request here, and a change of id loads the next bot.
  useEffect(() => {
    if (isBot) {
      void dispatch(loadBot(user.id));
    }
  }, [dispatch, isBot, user.id]);
  // This may be empty, in which case the title row is left out, badge included.
  const name = displayUsername(user);
  const sendMessage = useTapGuard(
    () => void visit({ displayName: name, find: makeDirectChannel(user.id), fallback: NO_DIRECT_CHANNEL }),
  );
  // The values are given as functions because a replacement string treats sequences such as $&
  // specially, while a function's result is inserted as it is. A string pattern replaces only its
  // first match: "{username}-{username}" for sam becomes "sam-{username}".
  const openLink = (url: string) =>
    void openWebPage(url.replace("{email}", () => user.email).replace("{username}", () => user.username));
  // Comes after the hooks above, which have to run in each render, spinner or not.
  if (isUnderWay) {
    return <Loading />;
  }
  const chevron = (
    <VectorIcon type="fontawesome" name="chevron-right" size={ICON_SIZE} style={styles.chevron} />
  );
  // Without configured links the optional call yields undefined and the message row stands alone.
  // An entry whose type isn't "link" is drawn without a press handler. Since defaultMessage is the
  // key, it has to differ between entries.
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <View style={styles.top}>
        <UserAvatar userId={user.id} size={150} statusSize={40} />
        <SpokenStatusOf userId={user.id} />
        {name !== "" && (
          <View style={styles.title}>
            <Text accessibilityRole="header" aria-level={2} style={styles.name}>
              {name}
            </Text>
            <BotBadge show={isBot} theme={theme} />
          </View>
        )}
      </View>
      <View style={styles.rows}>
        <SettingsMenuRow
          label={{ id: "mobile.routes.user_profile.send_message", defaultMessage: "Send Message" }}
          icon={{ type: "fontawesome", name: "paper-plane-o" }}
          iconSize={ICON_SIZE}
          rightComponent={chevron}
          hasSeparator={false}
          onPress={sendMessage}
        />
        {BuildConfig.ExperimentalProfileLinks?.map(
          ({ type, url, textId, defaultMessage, icon, iconType, iconSize = ICON_SIZE }) => (
            <SettingsMenuRow
              key={defaultMessage}
              label={{ id: textId, defaultMessage }}
              icon={{ type: iconType, name: icon } as Icon}
              iconSize={iconSize}
              rightComponent={chevron}
              hasSeparator={false}
              onPress={type === "link" ? () => openLink(url) : undefined}
            />
          ),
        )}
      </View>
      <ProfileDetails user={user} />
    </ScrollView>
  );
}

/**
 * The gap of 1 lets the container's tint show between the rows as a thin line, which stands in for
 * the separators they are told to omit. The name may shrink, so a long one wraps and leaves room
 * for the badge.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { paddingBottom: 30 },
  top: { alignItems: "center", padding: 25 },
  title: { flexDirection: "row", alignItems: "center", marginTop: 15 },
  name: { flexShrink: 1, fontSize: 18, fontWeight: "700", textAlign: "center", color: centerChannelColor },
  rows: {
    gap: 1,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.1),
    backgroundColor: changeOpacity(centerChannelColor, 0.1),
  },
  chevron: { color: changeOpacity(centerChannelColor, 0.5) },
}));
