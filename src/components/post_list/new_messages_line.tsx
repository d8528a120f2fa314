import { LocalizedText } from "@/components/localized_text";
import { SeparatorRow } from "@/components/post_list/separator_row";
import { useTheme } from "@/components/use_theme";

interface NewMessagesLineProps {
  /** The first new message may be further up than what is loaded. */
  moreMessages?: boolean;
}

/** Stands above the first message that the user has not seen. */
export function NewMessagesLine({ moreMessages = false }: NewMessagesLineProps) {
  const { newMessageSeparator: color } = useTheme();
  const text = moreMessages
    ? { id: "mobile.posts_view.moreMsg", defaultMessage: "More New Messages Above" }
    : { id: "posts_view.newMsg", defaultMessage: "New Messages" };
  return (
    <SeparatorRow lineColor={color}>
      <LocalizedText {...text} role="heading" aria-level={2} style={{ fontSize: 14, color }} />
    </SeparatorRow>
  );
}
