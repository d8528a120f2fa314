/*
 * Holds the state of one composer and joins its parts. A single live text, taken from the draft of
 * the place, is shared by the field, the suggestions, the length warning and the sending, so a
 * change by one reaches the others without being passed around. Keys from the field go to the
 * suggestions first and then to the sending. The measured height of the composer goes the other
 * way, to the previews and suggestions that are placed above it.
 */
import { useEffect, useRef, useState } from "react";
import type { TextInput } from "react-native";
import { userTyping } from "@/actions/live/websocket";
import { Autocomplete } from "@/components/autocomplete/autocomplete";
import type { SuggestionListRef } from "@/components/autocomplete/suggestion_list";
import { ComposerRow } from "@/components/post_text_box/composer_row";
import { useDraftText } from "@/components/post_text_box/use_draft_text";
import { useLengthWarning } from "@/components/post_text_box/use_length_warning";
import { usePassingText } from "@/components/post_text_box/use_passing_text";
import { useSending } from "@/components/post_text_box/use_sending";
import { useDispatch, useStore } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { UploadPreviewStrip } from "@/components/upload_preview/upload_preview_strip";
import { useAppEvent } from "@/components/use_app_event";
import { useTheme } from "@/components/use_theme";
import { MAX_CONTENT_HEIGHT } from "@/model/constants/composer";
import { hasOwnKeyboard, offerField } from "@/platform/views/keyboard";
import { MeasuredView } from "@/platform/views/measured_view";
import type { FieldKey } from "@/platform/views/types/live_text_input";
import type { DraftPlace } from "@/state/types/views";
import { useTextChange } from "@/utils/live_text";

/**
 * The place is taken as fixed: the parent gives the composer a key made from it, and another place
 * mounts a new one.
 */
interface MessageComposerProps {
  place: DraftPlace;
  /** Another record each time that the user has come here to write. */
  arrival: object | undefined;
}

/** What a message is written with. Each place has a composer of its own, so that no text gets into another one. */
export function MessageComposer({ place, arrival }: MessageComposerProps) {
  const { channelId, rootId } = place;
  const styles = getStyles(useTheme());
  const dispatch = useDispatch();
  const { getState } = useStore();
  const input = useRef<TextInput>(null);
  const suggestions = useRef<SuggestionListRef>(null);
  // It is 0 until MeasuredView has reported, and follows the field as it grows.
  const [height, setHeight] = useState(0);
  const [isExpanded, setIsExpanded] = useState(false);
  const draft = useDraftText(place);
  const { text, leave } = draft;
  // Gets the whole draft rather than the text alone, and supplies the send button, the Enter key
  // and the reactions picked from the suggestions.
  const sending = useSending(place, draft);
  const [warning, showWarning] = usePassingText();
  useLengthWarning(text);
  // Emptying the field, as after sending, doesn't count as typing.
  useTextChange(text, (written) => {
    if (written) {
      dispatch(userTyping(channelId, rootId));
    }
  });
  // The effect compares arrivals by identity, so a new record for the same channel offers the
  // field again. What offerField returns becomes the cleanup, run before the next arrival takes
  // effect and on unmounting.
  useEffect(() => {
    if (arrival && hasOwnKeyboard()) {
      return offerField(input.current);
    }
  }, [arrival]);
  // A channel and a thread can be open at once, so each listens to an event of its own.
  useAppEvent(rootId ? "insert_to_comment" : "insert_to_draft", (inserted) => {
    // Of several open threads only the uppermost is meant.
    if (getState().entities.posts.selectedPostId === rootId) {
      // Start and end are the same, so nothing is overwritten: with the cursor at 5 in "Hello
      // world", the inserted text lands between "Hello" and the space.
      const { cursor } = text.get();
      text.replace({ start: cursor, end: cursor }, inserted);
    }
  });

  // The order matters: while the suggestions take Enter, it must not send the unfinished message
  // as well. The result tells whether the key was used here; false leaves other keys, and their
  // usual effect, to the field.
  const handleKey = (key: FieldKey) => {
    if (suggestions.current?.handleKey(key)) {
      return true;
    }
    if (key === "Enter") {
      sending.send();
      return true;
    }
    return false;
  };
  // Beside a large field there are hardly any messages in sight that something could lie over.
  const bottom = isExpanded ? undefined : height;
  return (
    <>
      <UploadPreviewStrip place={place} warning={warning} bottom={bottom} />
      <Autocomplete
        ref={suggestions}
        text={text}
        field={input}
        channelId={channelId}
        onReaction={sending.react}
        bottom={bottom}
      />
      <MeasuredView onHeight={setHeight} style={[styles.composer, isExpanded && styles.yielding]}>
        <ComposerRow
          input={input}
          place={place}
          text={text}
          onKey={handleKey}
          onBlur={leave}
          sending={sending}
          onWarning={showWarning}
          isExpanded={isExpanded}
          onExpand={setIsExpanded}
        />
      </MeasuredView>
    </>
  );
}

/**
 * When expanded, the composer gives way about a thousand times as readily as a neighbour with a
 * flexShrink of 1, but not below its minHeight.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  composer: {
    padding: 6,
    borderTopWidth: 1,
    borderTopColor: changeOpacity(centerChannelColor, 0.1),
    backgroundColor: centerChannelBg,
  },
  /** Files and suggestions need their place more than an empty field does. */
  yielding: { flexShrink: 1000, minHeight: MAX_CONTENT_HEIGHT },
}));
