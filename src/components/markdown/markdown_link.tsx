import type { ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";
import { useDispatch } from "react-redux";
import { handleSelectChannelByName } from "@/actions/channels/channel_view";
import { showCopySheet } from "@/components/show_copy_sheet";
import { type OpenPermalink, useSurroundings } from "@/components/surroundings";
import { useFormatter } from "@/i18n/formatter_context";
import { DeepLinkTypes } from "@/model/constants/deep_links";
import { matchDeepLink, normalizeProtocol } from "@/model/links/url_utils";
import { canOpen, openUrl } from "@/platform/device/urls";
import { PressableText } from "@/platform/views/pressable_text";
import { getAutolinkedUrlSchemes, getConfig, getCurrentUrl } from "@/selectors/general";
import type { Dispatch, Operation } from "@/state/types/actions";
import { useTapGuard } from "@/utils/tap_guard";

interface MarkdownLinkProps {
  href: string;
  style?: StyleProp<TextStyle>;
  children: ReactNode;
}

/** Links into the chat stay in the app. */
function follow(href: string, onPermalinkPress: OpenPermalink | undefined): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const url = normalizeProtocol(href);
    const target = matchDeepLink(url, getCurrentUrl(state), getConfig(state).SiteURL);
    if (target?.type === DeepLinkTypes.CHANNEL) {
      await dispatch(handleSelectChannelByName(target.channelName, target.teamName));
    } else if (target) {
      onPermalinkPress?.(target.postId, target.teamName);
    } else if (await canOpen(url, getAutolinkedUrlSchemes(state))) {
      await openUrl(url);
    }
  };
}

export function MarkdownLink({ href, style, children }: MarkdownLinkProps) {
  const { onPermalinkPress } = useSurroundings();
  const dispatch = useDispatch<Dispatch>();
  const formatter = useFormatter();
  const open = useTapGuard(() => dispatch(follow(href, onPermalinkPress)));
  const copy = { id: "mobile.markdown.link.copy_url", defaultMessage: "Copy URL" };
  return (
    <PressableText
      href={href}
      style={style}
      onPress={open}
      onLongPress={() => showCopySheet(formatter, copy, href)}
    >
      {children}
    </PressableText>
  );
}
