/*
 * Shows the full text of the server's announcement banner as Markdown, in a page that scrolls. The
 * text and the permission to dismiss it both come from the configuration in the store. If
 * dismissal is allowed, a footer below the scrolling part offers it, and using it also closes the
 * screen.
 */
import { ScrollView, View } from "react-native";
import { dismissBanner } from "@/actions/session/app";
import { Markdown } from "@/components/markdown/markdown";
import { useScreen } from "@/components/navigator/use_screen";
import { usePermalink } from "@/components/post_list/use_permalink";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { Surroundings } from "@/components/surroundings";
import { TextButton } from "@/components/text_button";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { getConfig } from "@/selectors/general";

/** The whole of an announcement, which can be hidden for good if the server allows it. */
export function ExpandedAnnouncementBanner() {
  const dispatch = useDispatch();
  const { pop } = useScreen();
  // Handed to the Markdown through the surroundings, so that a permalink in the announcement opens
  // from here like one in a post.
  const openPermalink = usePermalink();
  const styles = getStyles(useTheme());
  // The configuration may lack the text, and the default keeps both the Markdown and the dismissal
  // supplied with a string. The permission is text too, which is why it is compared with "true": a
  // plain truth test would also accept "false".
  const { BannerText = "", AllowBannerDismissal } = useSelector(getConfig);
  return (
    <>
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <Surroundings onPermalinkPress={openPermalink}>
          <Markdown value={BannerText} baseTextStyle={styles.text} />
        </Surroundings>
      </ScrollView>
      {AllowBannerDismissal === "true" && (
        <View style={styles.footer}>
          <TextButton
            id="announcment_banner.dont_show_again"
            defaultMessage="Don't show again"
            onPress={() => {
              // The dismissal is given the text itself, not just a flag, so it is recorded for
              // this particular announcement. It is dispatched before the screen closes.
              dispatch(dismissBanner(BannerText));
              void pop();
            }}
            style={styles.button}
            textStyle={styles.buttonText}
          />
        </View>
      )}
    </>
  );
}

/**
 * The footer stands outside the scroll view and stays visible under a long text; its top border
 * marks where the scrolling part ends. The button takes its colours from the sidebar header, and
 * its border keeps it visible where those match the page.
 */
const getStyles = makeStyleSheetFromTheme(
  ({ centerChannelColor, sidebarHeaderBg, sidebarHeaderTextColor }) => ({
    page: { flex: 1 },
    content: { padding: 15 },
    text: { fontSize: 15, lineHeight: 20, color: centerChannelColor },
    footer: { padding: 15, borderTopWidth: 1, borderTopColor: changeOpacity(centerChannelColor, 0.2) },
    /** In a dark theme the button has the colour of the page. */
    button: {
      borderRadius: 4,
      borderWidth: 1,
      borderColor: changeOpacity(sidebarHeaderTextColor, 0.4),
      backgroundColor: sidebarHeaderBg,
    },
    buttonText: { fontSize: 15, fontWeight: "bold", color: sidebarHeaderTextColor },
  }),
);
