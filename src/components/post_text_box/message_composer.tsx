import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { LayoutAnimation, Pressable, useWindowDimensions, View } from "react-native";
import { useDispatch, useSelector, useStore } from "react-redux";
import { userTyping } from "@/actions/live/websocket";
import { Alert, alerts } from "@/components/alert_host/alert";
import { SendButton } from "@/components/post_text_box/send_button";
import { useDraftText } from "@/components/post_text_box/use_draft_text";
import { useSend } from "@/components/post_text_box/use_send";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useAppEvent } from "@/components/use_app_event";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { INSERT_TO_COMMENT, INSERT_TO_DRAFT, MAX_CONTENT_HEIGHT } from "@/model/constants/composer";
import { keepFocus } from "@/platform/views/keep_focus";
import { addKeyboardListener } from "@/platform/views/keyboard";
import { MessageInput } from "@/platform/views/message_input";
import { MotionView } from "@/platform/views/motion_view";
import type { MessageInputRef } from "@/platform/views/types/message_input";
import { getCurrentChannel, isChannelReadOnlyById } from "@/selectors/channels";
import type { DraftPlace } from "@/selectors/drafts";
import { getMaxMessageLength } from "@/selectors/general";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { MOST_CHARACTERS } from "@/utils/visible_text";

const FADE_DURATION = 100;
const EXPANDED_SHARE = 0.8;

const animateNextLayout = () => LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);

/** The height of the on-screen keyboard. */
function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(
    () =>
      addKeyboardListener((frame) => {
        animateNextLayout();
        setHeight(frame?.height ?? 0);
      }),
    [],
  );
  return height;
}

function usePlaceholder(rootId: string, isReadOnly: boolean): string {
  const { formatMessage } = useFormatter();
  const channelDisplayName = useSelector(
    (state: StoreState) => state.views.channel.displayName || getCurrentChannel(state)?.display_name,
  );
  if (isReadOnly) {
    return formatMessage({
      id: "mobile.create_post.read_only",
      defaultMessage: "This channel is read-only.",
    });
  }
  return rootId
    ? formatMessage({ id: "create_comment.addComment", defaultMessage: "Add a comment..." })
    : formatMessage(
        { id: "create_post.write", defaultMessage: "Write to {channelDisplayName}" },
        { channelDisplayName },
      );
}

/** The field and its buttons. Each place has a composer of its own, so that no text gets into another one. */
export function MessageComposer({ place }: { place: DraftPlace }) {
  const { channelId, rootId } = place;
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<StoreState>();
  const maxLength = useSelector(getMaxMessageLength);
  const isReadOnly = useSelector((state: StoreState) => isChannelReadOnlyById(state, channelId));
  // What loads is the channel on screen, which a thread need not belong to.
  const isLoading = useSelector((state: StoreState) => !rootId && state.views.channel.loading);
  const placeholder = usePlaceholder(rootId, isReadOnly);
  const windowHeight = useWindowDimensions().height;
  const input = useRef<MessageInputRef>(null);
  const cursor = useRef(0);
  const [isSendable, setIsSendable] = useState(false);
  const [isExpanded, setIsExpanded] = useState(false);
  const keyboardHeight = useKeyboardHeight();

  const canSend = (text: string) => {
    const { length } = text.trim();
    return length > 0 && length <= maxLength && !isReadOnly && !isLoading;
  };
  const show = (text: string, position = text.length) => {
    cursor.current = position;
    input.current?.setText(text, position);
    setIsSendable(canSend(text));
  };
  const { getText, setText, save } = useDraftText(place, show);
  const send = useSend(place);
  useLayoutEffect(() => show(isLoading ? "" : getText()), [isLoading, isReadOnly]);

  const handleTextChange = (text: string) => {
    setText(text);
    setIsSendable(canSend(text));
    const { length: count } = text.trim();
    if (count > maxLength && alerts.get().length === 0) {
      Alert.alert(
        formatMessage({ id: "mobile.message_length.title", defaultMessage: "Message Length" }),
        formatMessage(
          {
            id: "mobile.message_length.message",
            defaultMessage: "Your current message is too long. Current character count: {max}/{count}",
          },
          { max: maxLength, count },
        ),
      );
    }
    if (text) {
      dispatch(userTyping(channelId, rootId));
    }
  };

  const handleSendMessage = () => {
    const text = getText();
    if (canSend(text)) {
      send(text);
      setText("");
      save();
      show("");
    }
  };

  useAppEvent(rootId ? INSERT_TO_COMMENT : INSERT_TO_DRAFT, (inserted) => {
    // Of several open threads only the uppermost is meant.
    if (getState().entities.posts.selectedPostId !== rootId) {
      return;
    }
    const before = getText().slice(0, cursor.current) + inserted;
    const text = before + getText().slice(cursor.current);
    setText(text);
    show(text, before.length);
  });

  const toggle = () => {
    animateNextLayout();
    setIsExpanded(!isExpanded);
  };
  const height = Math.max(EXPANDED_SHARE * windowHeight - keyboardHeight, MAX_CONTENT_HEIGHT);
  return (
    <View style={styles.frame}>
      <View style={[styles.row, isExpanded && { height }]}>
        <View style={styles.field}>
          <MessageInput
            ref={input}
            onChangeText={handleTextChange}
            onCursorMove={(position) => {
              cursor.current = position;
            }}
            onBlur={save}
            onEnter={handleSendMessage}
            editable={!isReadOnly && !isLoading}
            // A browser takes seconds for each key in a text of a million characters.
            maxLength={MOST_CHARACTERS}
            accessibilityLabel={placeholder}
            placeholder={placeholder}
            placeholderTextColor={changeOpacity(theme.centerChannelColor, 0.5)}
            maxHeight={MAX_CONTENT_HEIGHT}
            fills={isExpanded}
            style={styles.input}
          />
        </View>
        <View {...keepFocus} style={styles.buttons}>
          <MotionView
            pose={{ opacity: isSendable ? 1 : 0, scale: isSendable ? 1 : 0 }}
            duration={FADE_DURATION}
            aria-hidden={!isSendable}
          >
            <SendButton handleSendMessage={handleSendMessage} disabled={!isSendable} theme={theme} />
          </MotionView>
          {!isReadOnly && (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Large text field"
              accessibilityState={{ expanded: isExpanded }}
              onPress={toggle}
              style={({ pressed }) => [styles.toggle, pressed && styles.pressed]}
            >
              <VectorIcon
                type="ion"
                name={isExpanded ? "ios-arrow-dropdown-circle" : "ios-arrow-dropup-circle"}
                size={33}
                style={styles.glyph}
              />
            </Pressable>
          )}
        </View>
      </View>
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  frame: { padding: 6, borderTopWidth: 1, borderTopColor: changeOpacity(centerChannelColor, 0.1) },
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
    paddingLeft: 16,
    fontSize: 15,
    lineHeight: 20,
    color: centerChannelColor,
  },
  buttons: { flexDirection: "row" },
  toggle: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
  pressed: { opacity: 0.6 },
  glyph: { color: changeOpacity(centerChannelColor, 0.9) },
}));
