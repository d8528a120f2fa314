/*
 * Fills the settings drawer and starts what its rows stand for. Rows that lead to a screen close
 * the drawer first and then show a modal; the status row opens a list of choices, and logging out
 * may ask first. The user and the status come from the store on each render, while changes go back
 * as dispatched actions. Without a current user the header is missing, and editing the profile or
 * setting a status does nothing.
 */
import { ScrollView, View } from "react-native";
import { setStatus } from "@/actions/people/users";
import { logout } from "@/actions/session/session";
import { hasUnsentWork } from "@/actions/session/unsent_work";
import { Alert } from "@/components/alert_host/alert";
import { confirmOutOfOfficeDisabled } from "@/components/confirm_out_of_office_disabled";
import { Navigator, type ScreenOptions } from "@/components/navigator/navigator";
import { showOptionsModal } from "@/components/options_modal/show_options_modal";
import { StatusIcon } from "@/components/profile_picture/status_icon";
import { getStatusText } from "@/components/profile_picture/status_texts";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";
import { DrawerItem } from "@/components/settings_drawer/drawer_item";
import { DrawerUserHeader } from "@/components/settings_drawer/drawer_user_header";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme, tintGround } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import { General } from "@/model/constants/general";
import type { UserStatus } from "@/model/types/users";
import { afterInteractions } from "@/platform/views/interactions";
import { getCurrentUser } from "@/selectors/common";
import { getStatusForUserId } from "@/selectors/users";

/**
 * Shown in this order. Out of office is missing on purpose of the list's use: it can be the
 * current status, but it can't be picked here.
 */
const statusChoices: { status: UserStatus; text: MessageDescriptor }[] = [
  { status: General.ONLINE, text: { id: "mobile.set_status.online", defaultMessage: "Online" } },
  { status: General.AWAY, text: { id: "mobile.set_status.away", defaultMessage: "Away" } },
  { status: General.DND, text: { id: "mobile.set_status.dnd", defaultMessage: "Do Not Disturb" } },
  { status: General.OFFLINE, text: { id: "mobile.set_status.offline", defaultMessage: "Offline" } },
];

/**
 * Shared by the rows and the screens they open, so both carry the same words. The one for logout
 * also serves as the title and the confirming button of the alert.
 */
const titles = {
  profile: { id: "mobile.routes.user_profile", defaultMessage: "Profile" },
  flaggedPosts: { id: "search_header.title3", defaultMessage: "Flagged Posts" },
  editProfile: { id: "mobile.routes.edit_profile", defaultMessage: "Edit Profile" },
  settings: { id: "mobile.routes.settings", defaultMessage: "Settings" },
  logout: { id: "sidebar_right_menu.logout", defaultMessage: "Logout" },
};

/** What the drawer holds. */
export function SettingsList({ close }: { close: () => void }) {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const styles = getStyles(useTheme());
  const user = useSelector(getCurrentUser);
  // Until a status is known, the row shows the user as offline.
  const status = useSelector((state) => getStatusForUserId(state, user?.id ?? "")) ?? General.OFFLINE;

  // Closes the drawer before the modal is asked for, and leaves the showing to afterInteractions.
  // The title and the close button come after the spread options, so a caller can't replace them
  // through those.
  const openModal = (title: MessageDescriptor, options: ScreenOptions) => {
    close();
    afterInteractions(() =>
      Navigator.showModal({
        ...options,
        title,
        navigatorButtons: { left: { id: "close-settings", icon: { type: "material", name: "close" } } },
      }),
    );
  };

  // Also handed to the out-of-office confirmation as its callback, which is why it checks for the
  // user itself.
  const applyStatus = (next: UserStatus) => {
    if (user) {
      void dispatch(setStatus({ user_id: user.id, status: next }));
    }
  };
  // Leaving out of office needs a confirmation, so that path closes the drawer and passes
  // applyStatus on instead of calling it. Any other status is replaced directly, and the drawer is
  // not closed here.
  const chooseStatus = (next: UserStatus) => {
    if (status === General.OUT_OF_OFFICE) {
      close();
      confirmOutOfOfficeDisabled(formatter, next, applyStatus);
    } else {
      applyStatus(next);
    }
  };

  // Closes the drawer before waiting for the check, so the tap has an effect at once. With nothing
  // unsent the logout follows without a question. Otherwise only the alert's second button runs
  // goOn; Cancel has no handler, so the session stays as it is.
  const signOut = async () => {
    close();
    const goOn = () => void dispatch(logout());
    if (!(await dispatch(hasUnsentWork()))) {
      goOn();
      return;
    }
    Alert.alert(
      titles.logout,
      {
        id: "mobile.logout.unsent",
        defaultMessage: "Not everything has been sent yet. If you log out now, the rest may be lost.",
      },
      [
        { text: { id: "mobile.post.cancel", defaultMessage: "Cancel" } },
        { text: titles.logout, onPress: goOn },
      ],
    );
  };

  return (
    <ThemedScreenContainer>
      <ScrollView style={styles.page} bounces={false} contentContainerStyle={styles.content}>
        {user && (
          <DrawerUserHeader
            user={user}
            onPress={() =>
              openModal(titles.profile, {
                screen: "UserProfile",
                passProps: { userId: user.id, fromSettings: true },
              })
            }
          />
        )}
        <View style={styles.block}>
          <DrawerItem
            label={getStatusText(status)}
            leftComponent={<StatusIcon size={18} status={status} />}
            separator={false}
            onPress={() =>
              showOptionsModal({
                items: statusChoices.map((choice) => ({
                  text: choice.text,
                  // With Do Not Disturb as the current status, picking Away dispatches setStatus
                  // with General.AWAY. With out of office as the current status, the same pick
                  // leads to the confirmation first.
                  action: () => chooseStatus(choice.status),
                })),
              })
            }
          />
        </View>
        <View style={styles.block}>
          <DrawerItem
            label={titles.flaggedPosts}
            icon={{ type: "ion", name: "ios-flag" }}
            separator={false}
            onPress={() => openModal(titles.flaggedPosts, { screen: "FlaggedPosts" })}
          />
        </View>
        <View style={styles.block}>
          <DrawerItem
            label={titles.editProfile}
            icon={{ type: "ion", name: "ios-person" }}
            onPress={() =>
              user &&
              openModal(titles.editProfile, {
                screen: "EditProfile",
                passProps: { currentUser: user, commandType: "ShowModal" },
              })
            }
          />
          <DrawerItem
            label={titles.settings}
            icon={{ type: "ion", name: "ios-options" }}
            separator={false}
            onPress={() => openModal(titles.settings, { screen: "Settings" })}
          />
        </View>
        <View style={styles.block}>
          <DrawerItem label={titles.logout} centered isDestructor separator={false} onPress={signOut} />
        </View>
      </ScrollView>
    </ThemedScreenContainer>
  );
}

/**
 * Each block draws a border above and below itself. That is why the last row in a block passes
 * separator={false}: its own line would double the block's. Edit Profile keeps its line, as
 * Settings follows it.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { flex: 1, backgroundColor: tintGround(centerChannelColor) },
  content: { paddingBottom: 35 },
  block: {
    marginBottom: 35,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.1),
  },
}));
