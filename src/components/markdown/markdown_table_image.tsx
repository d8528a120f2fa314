/*
 * Stands in for a picture in a table cell with pressable text, and pushes a screen with the
 * picture's address when tapped.
 */
import type { ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";
import { useScreen } from "@/components/navigator/use_screen";
import { useStore } from "@/components/store_hooks";
import { PressableText } from "@/platform/views/pressable_text";
import { getCurrentUrl } from "@/selectors/general";
import { useTapGuard } from "@/utils/tap_guard";

interface MarkdownTableImageProps {
  source: string;
  textStyle?: StyleProp<TextStyle>;
  /** The alternative text. */
  children: ReactNode;
}

/** A cell has no room for a picture, so its text opens it. */
export function MarkdownTableImage({ source, textStyle, children }: MarkdownTableImageProps) {
  const { push } = useScreen();
  const { getState } = useStore();
  // The address is put together at the tap, from the server URL of that moment. A source such as
  // `/files/a.png` gets that URL in front; one without a leading slash is passed on as it is.
  const open = useTapGuard(() => {
    const imageSource = source.startsWith("/") ? getCurrentUrl(getState()) + source : source;
    push({
      screen: "TableImage",
      title: { id: "mobile.routes.tableImage", defaultMessage: "Image" },
      passProps: { imageSource },
    });
  });
  return (
    <PressableText style={textStyle} onPress={open}>
      {children}
    </PressableText>
  );
}
