/*
 * Lays out the text field with the attachment button before it and the send and expand buttons
 * after it. The text, the sending state and the expanded flag belong to the caller; the row reads
 * them and reports changes through callbacks. What it finds out by itself is whether the channel
 * is read-only, whether files may be added, and how much height the window and the keyboard leave.
 * From these follow the placeholder, the buttons shown and the height of the expanded field.
 */
import { type RefObject, useEffect, useState } from "react";
import { type TextInput, View } from "react-native";
import { DraftAttachmentButton } from "@/components/post_text_box/draft_attachment_button";
import { SendButton } from "@/components/post_text_box/send_button";
import type { Sending } from "@/components/post_text_box/use_sending";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { MAX_CONTENT_HEIGHT } from "@/model/constants/composer";
import { focusFrame } from "@/platform/views/focus_frame";
import { keepFocus } from "@/platform/views/keep_focus";
import { addKeyboardListener } from "@/platform/views/keyboard";
import { MessageInput } from "@/platform/views/message_input";
import { animateNextLayout } from "@/platform/views/next_layout";
import type { FieldKeyHandler } from "@/platform/views/types/live_text_input";
import { getChannel, isChannelReadOnlyById } from "@/selectors/channels";
import { getDimensions } from "@/selectors/device";
import { canUploadFilesOnMobile } from "@/selectors/general";
import type { DraftPlace } from "@/state/types/views";
import type { LiveText } from "@/utils/live_text";
import { MOST_CHARACTERS } from "@/utils/visible_text";

/**
 * The part of the window's height that the expanded row and the on-screen keyboard take up
 * together.
 */
const EXPANDED_SHARE = 0.8;

/** The height of the on-screen keyboard. */
function useKeyboardHeight(): number {
  // Stays 0 until the listener reports a keyboard, so one that is already open when the row mounts
  // counts after its next report.
  const [height, setHeight] = useState(0);
  // The listener's return value goes to React as the cleanup of the effect, and the empty list of
  // dependencies keeps one subscription for the life of the row.
  useEffect(
    () =>
      addKeyboardListener((frame) => {
        // Asked for before the state changes, because it applies to the layout that the change
        // brings about.
        animateNextLayout();
        // A report without a frame counts as no keyboard.
        setHeight(frame?.height ?? 0);
      }),
    [],
  );
  return height;
}

/**
 * A read-only channel comes first, even in a thread; then a filled rootId means a comment, and an
 * empty one a message to the channel.
 */
function usePlaceholder({ channelId, rootId }: DraftPlace, isReadOnly: boolean): string {
  const { formatMessage } = useFormatter();
  // A channel that isn't in the store gives an empty name instead of an error.
  const channelDisplayName = useSelector((state) => getChannel(state, channelId)?.display_name ?? "");
  if (isReadOnly) {
    return formatMessage({ id: "mobile.create_post.read_only", defaultMessage: "This channel is read-only" });
  }
  return rootId
    ? formatMessage({ id: "create_comment.addComment", defaultMessage: "Add a comment..." })
    : formatMessage(
        { id: "create_post.write", defaultMessage: "Write to {channelDisplayName}" },
        { channelDisplayName },
      );
}

/**
 * The parts of a composer that outlive a render, such as the text and the ref of the field, are
 * made by the owner, because suggestions and attachments work on them too.
 */
interface ComposerRowProps {
  input: RefObject<TextInput | null>;
  place: DraftPlace;
  text: LiveText;
  onKey: FieldKeyHandler;
  onBlur: () => void;
  sending: Sending;
  onWarning: (text: string) => void;
  /** The field takes most of the window. */
  isExpanded: boolean;
  onExpand: (isExpanded: boolean) => void;
}

/** The field between its buttons. */
export function ComposerRow({
  input,
  place,
  text,
  onKey,
  onBlur,
  sending,
  onWarning,
  isExpanded,
  onExpand,
}: ComposerRowProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const isReadOnly = useSelector((state) => isChannelReadOnlyById(state, place.channelId));
  // Both must hold: the general permission for uploads and a channel that can be written to. The
  // result also decides the left padding of the field, 16 where no button stands before it.
  const canAttach = useSelector(canUploadFilesOnMobile) && !isReadOnly;
  const placeholder = usePlaceholder(place, isReadOnly);
  const { deviceHeight } = useSelector(getDimensions);
  const keyboardHeight = useKeyboardHeight();
  // The flag is kept by the owner, which lays out its own surroundings by it; here the next value
  // is just the opposite of the one passed in.
  const toggle = () => {
    animateNextLayout();
    onExpand(!isExpanded);
  };
  // In a window 800 high with a keyboard of 300 this gives 0.8 * 800 - 300 = 340. Where little is
  // left, as in landscape, the maximum height of the normal field is the lower bound, so that
  // expanding doesn't go below it. The value is applied just while the row is expanded.
  const height = Math.max(EXPANDED_SHARE * deviceHeight - keyboardHeight, MAX_CONTENT_HEIGHT);
  return (
    <View {...focusFrame} style={[styles.row, isExpanded && { height, flexShrink: 1 }]}>
      {canAttach && <DraftAttachmentButton place={place} input={input} onWarning={onWarning} />}
      <View style={styles.field}>
        <MessageInput
          ref={input}
          text={text}
          onKey={onKey}
          onBlur={onBlur}
          editable={!isReadOnly}
          // A browser takes seconds for each key in a text of a million characters.
          maxLength={MOST_CHARACTERS}
          accessibilityLabel={placeholder}
          placeholder={placeholder}
          placeholderTextColor={changeOpacity(theme.centerChannelColor, 0.5)}
          maxHeight={MAX_CONTENT_HEIGHT}
          fills={isExpanded}
          style={{ ...styles.input, paddingLeft: canAttach ? 0 : 16 }}
        />
      </View>
      <View {...keepFocus} style={styles.buttons}>
        <SendButton text={text} sending={sending} />
        {!isReadOnly && (
          <Touchable
            label={{ id: "mobile.post_textbox.expand", defaultMessage: "Large text field" }}
            accessibilityState={{ expanded: isExpanded }}
            onPress={toggle}
            style={styles.toggle}
          >
            <VectorIcon
              type="ion"
              name={isExpanded ? "ios-arrow-dropdown-circle" : "ios-arrow-dropup-circle"}
              size={33}
              style={styles.glyph}
            />
          </Touchable>
        )}
      </View>
    </View>
  );
}

/**
 * The row aligns its items to the bottom, so the buttons stay beside the last line while the text
 * grows. The field stretches instead, to fill the height of an expanded row.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  row: {
    flexDirection: "row",
    alignItems: "flex-end",
    borderRadius: 22,
    overflow: "hidden",
    backgroundColor: changeOpacity(centerChannelColor, 0.06),
  },
  field: { flex: 1, alignSelf: "stretch" },
  input: {
    paddingVertical: 12,
    fontSize: 15,
    lineHeight: 20,
    color: centerChannelColor,
  },
  buttons: { flexDirection: "row" },
  toggle: { width: 44, height: 44, borderRadius: 22, alignItems: "center", justifyContent: "center" },
  glyph: { color: changeOpacity(centerChannelColor, 0.9) },
}));
