/*
 * Builds the main screen: the two drawers wrap the navigation bar and the content, which holds the
 * posts and the textbox. The bar opens the drawers through refs, and the drawers get
 * dismissKeyboard to take the focus from the textbox. The store tells whether there is a channel
 * and whether it is loading, and this, with retryLoadChannels, chooses between posts, retry view
 * and placeholder.
 */
import { useRef } from "react";
import { StyleSheet, View } from "react-native";
import { ChannelSidebar, type ChannelSidebarRef } from "@/components/channel_drawer/channel_sidebar";
import { ChannelLoadingPlaceholder } from "@/components/channel_loading_placeholder";
import { ClientUpgradeListener } from "@/components/client_upgrade/client_upgrade_listener";
import { ConnectionBanner } from "@/components/connection_banner/connection_banner";
import { Navigator } from "@/components/navigator/navigator";
import { PostListRetry } from "@/components/post_list/post_list_retry";
import { PostTextbox } from "@/components/post_text_box/post_text_box";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";
import { SettingsSidebar, type SettingsSidebarRef } from "@/components/settings_drawer/settings_sidebar";
import { useSelector } from "@/components/store_hooks";
import { BuildConfig } from "@/platform/build_config";
import { InertView } from "@/platform/views/inert_view";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { ChannelPostList } from "@/screens/channel/channel_post_list";
import { ChatAccessRulePrompt } from "@/screens/channel/chat_access_rule_prompt";
import { ChannelNavBar } from "@/screens/channel/nav_bar/channel_nav_bar";
import { getCurrentChannelId } from "@/selectors/common";
import { useTapGuard } from "@/utils/tap_guard";

interface OpenChannelProps {
  /** Given when the team's channels could not be loaded. */
  retryLoadChannels?: () => void;
}

/** The current channel between the two drawers. */
export function OpenChannel({ retryLoadChannels }: OpenChannelProps) {
  // Both refs are null until the sidebars have mounted, hence the optional calls below, which then
  // do nothing.
  const channelSidebar = useRef<ChannelSidebarRef>(null);
  const settingsSidebar = useRef<SettingsSidebarRef>(null);
  // An empty id means that no channel is selected. The list and the textbox are not mounted then.
  const hasChannel = useSelector((state) => getCurrentChannelId(state) !== "");
  const isLoading = useSelector((state) => state.views.channel.loading);
  // The keyboard is dismissed before the modal opens, so that it doesn't stay up over the
  // channel's info.
  const goToChannelInfo = useTapGuard(() => {
    dismissKeyboard();
    Navigator.showModal({
      screen: "ChannelInfo",
      title: { id: "mobile.routes.channelInfo", defaultMessage: "Info" },
    });
  });
  // A channel that is loading stays mounted but inert, with the placeholder shown as well. Without
  // a channel, the placeholder stands alone until retryLoadChannels is given; then the retry view
  // takes its place, unless loading is true, when both are rendered. The connection banner is
  // there in each of these cases.
  return (
    <SettingsSidebar ref={settingsSidebar} blurPostTextBox={dismissKeyboard}>
      <ChannelSidebar ref={channelSidebar} blurPostTextBox={dismissKeyboard}>
        <ThemedScreenContainer>
          <ChannelNavBar
            openChannelDrawer={() => channelSidebar.current?.openChannelSidebar()}
            openSettingsDrawer={() => settingsSidebar.current?.openSettingsSidebar()}
            onPress={goToChannelInfo}
          />
          <View style={styles.content}>
            {hasChannel && (
              <InertView isInert={isLoading} aria-busy={isLoading} style={styles.content}>
                <KeyboardSafeLayout>
                  <ChannelPostList />
                  <ChatAccessRulePrompt />
                  <PostTextbox />
                </KeyboardSafeLayout>
              </InertView>
            )}
            {!hasChannel && retryLoadChannels && <PostListRetry retry={retryLoadChannels} />}
            <ChannelLoadingPlaceholder isShown={isLoading || !(hasChannel || retryLoadChannels)} />
            <ConnectionBanner />
            {BuildConfig.EnableMobileClientUpgrade && <ClientUpgradeListener />}
          </View>
        </ThemedScreenContainer>
      </ChannelSidebar>
    </SettingsSidebar>
  );
}

/**
 * Used for the area below the bar and for the inert view inside it; both need it to fill the
 * height that is left.
 */
const styles = StyleSheet.create({ content: { flex: 1 } });
