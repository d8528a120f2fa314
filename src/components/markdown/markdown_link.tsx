/*
 * Draws a link's content as pressable text and decides at the tap where it leads. The href is
 * normalized and matched against the current server's URL and the configured SiteURL. A channel
 * target is visited, another target goes to the permalink handler of the surroundings, and what
 * matches neither goes to the device if that can open it. A long press offers the href for
 * copying, as it was given.
 */
import type { ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";
import { enterChannelByName } from "@/actions/channels/channel_visits";
import { join } from "@/components/join";
import { showCopySheet } from "@/components/show_copy_sheet";
import { useStore } from "@/components/store_hooks";
import { useSurroundings } from "@/components/surroundings";
import { useVisit } from "@/components/use_visit";
import { DeepLinkTypes } from "@/model/constants/deep_links";
import { findHiddenHost, matchDeepLink, normalizeProtocol } from "@/model/links/url_utils";
import { canOpen, openUrl } from "@/platform/device/urls";
import { PressableText } from "@/platform/views/pressable_text";
import { getAutolinkedUrlSchemes, getConfig, getCurrentUrl } from "@/selectors/general";
import { useTapGuard } from "@/utils/tap_guard";

interface MarkdownLinkProps {
  href: string;
  style?: StyleProp<TextStyle>;
  children: ReactNode;
  /** What the children say, unless they are a mere text. */
  words?: string;
}

export function MarkdownLink({
  href,
  style,
  children,
  words = typeof children === "string" ? children : "",
}: MarkdownLinkProps) {
  const { onPermalinkPress } = useSurroundings();
  const { getState } = useStore();
  const { visit } = useVisit();
  // Links into the chat stay in the app.
  const open = useTapGuard(async () => {
    // Read at the tap, so a link drawn earlier is still matched against the server address and
    // settings of that moment.
    const state = getState();
    const url = normalizeProtocol(href);
    const target = matchDeepLink(url, getCurrentUrl(state), getConfig(state).SiteURL);
    if (target?.type === DeepLinkTypes.CHANNEL) {
      const { channelName, teamName } = target;
      await visit({ find: enterChannelByName(channelName, teamName), displayName: channelName });
    } else if (target) {
      // Without a handler in the surroundings the tap ends here; a matched target does not fall
      // through to the device.
      onPermalinkPress?.(target.postId, target.teamName);
    } else if (await canOpen(url, getAutolinkedUrlSchemes(state))) {
      await openUrl(url);
    }
  });
  // Children that are not a plain string count as empty words here unless `words` is given.
  const hiddenHost = findHiddenHost(words, href);
  const copy = { id: "mobile.markdown.link.copy_url", defaultMessage: "Copy URL" };
  return (
    <PressableText href={href} style={style} onPress={open} onLongPress={() => showCopySheet(copy, href)}>
      {hiddenHost ? join([children, ` (${hiddenHost})`]) : children}
    </PressableText>
  );
}
