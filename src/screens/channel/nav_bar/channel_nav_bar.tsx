/*
 * Lays out the bar above the channel: drawer button, title, search and settings. Opening the
 * drawers and the tap on the title are left to the parent through callbacks, while search is
 * handled here with the store and a modal.
 */
import { StyleSheet, View } from "react-native";
import { clearSearch } from "@/actions/search/search";
import { showSearchModal } from "@/components/show_search_modal";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { ViewTypes } from "@/model/constants/view";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { ChannelDrawerButton } from "@/screens/channel/nav_bar/channel_drawer_button";
import { ChannelTitle } from "@/screens/channel/nav_bar/channel_title";
import { NavBarButton } from "@/screens/channel/nav_bar/nav_bar_button";
import { isTablet } from "@/selectors/device";

interface ChannelNavBarProps {
  openChannelDrawer: () => void;
  openSettingsDrawer: () => void;
  /** A tap on the channel's name. */
  onPress: () => void;
}

export function ChannelNavBar({ openChannelDrawer, openSettingsDrawer, onPress }: ChannelNavBarProps) {
  const dispatch = useDispatch();
  const { sidebarHeaderBg } = useTheme();
  // Decides two things: the height of the bar, and whether the drawer button shrinks to its narrow
  // strip because the drawer stands beside the channel.
  const hasDrawerBeside = useSelector(isTablet);
  const height = hasDrawerBeside ? ViewTypes.ANDROID_TOP_LANDSCAPE : ViewTypes.ANDROID_TOP_PORTRAIT;
  // The order matters: the keyboard goes first, then the old search is cleared, and the modal
  // waits for that. Opened earlier, it could still show the state of the last search.
  const search = async () => {
    dismissKeyboard();
    await dispatch(clearSearch());
    showSearchModal();
  };
  return (
    <View style={[styles.bar, { height, backgroundColor: sidebarHeaderBg }]}>
      <ChannelDrawerButton openDrawer={openChannelDrawer} visible={!hasDrawerBeside} />
      <ChannelTitle onPress={onPress} />
      <NavBarButton
        label={{ id: "search_bar.search", defaultMessage: "Search" }}
        icon={{ type: "fontawesome", name: "search" }}
        size={18}
        width={40}
        onPress={search}
      />
      <NavBarButton
        label={{ id: "mobile.routes.settings", defaultMessage: "Settings" }}
        icon={{ type: "ion", name: "md-more" }}
        width={44}
        onPress={openSettingsDrawer}
      />
    </View>
  );
}

/**
 * The zIndex keeps the bar above the content that follows it in the screen, as later siblings are
 * otherwise drawn over earlier ones.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: "row",
    alignItems: "center",
    zIndex: 1,
  },
});
