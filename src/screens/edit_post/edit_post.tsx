/*
 * Edits the message of a post and sends it to the server, one edit at a time for each post. The
 * typed text lives in a live text outside React state, which the field writes to and the save
 * reads from. A map shared by all instances of the screen remembers edits without an answer, so a
 * screen opened again meanwhile starts from the newest text and its save queues behind the earlier
 * one.
 */
import { useEffect, useRef, useState } from "react";
import { StyleSheet, type TextInput, View } from "react-native";
import { editPost } from "@/actions/posts/posts";
import { ErrorLabel } from "@/components/error_label";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { QuickTextInput } from "@/components/quick_text_input";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { changeOpacity } from "@/components/theme_helpers";
import { useSaveButton } from "@/components/use_save_button";
import { useTheme } from "@/components/use_theme";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { useLiveTextInput } from "@/platform/views/live_text_input";
import { getDimensions } from "@/selectors/device";
import { getPost } from "@/selectors/posts";
import { createLiveText, type LiveText } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";

const CLOSE = "close-edit-post";

interface Edit {
  /**
   * The text as it was sent, which the post in the store may not show yet.
   */
  message: string;
  /**
   * Settles when the request has its answer. It also identifies the edit when the entry is to be
   * deleted.
   */
  answer: Promise<unknown>;
}

/** By post, what the server has yet to confirm: the next edit starts from there, and waits for its turn. */
const underWay = new Map<string, Edit>();

/** Changes the text of a post. Only a save closes it by itself, so that nothing typed is lost. */
export function EditPost({ post, closeButton }: ScreenProps["EditPost"]) {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const { pop, setButtons } = useScreen();
  // An unconfirmed edit comes first, then the post in the store, then the one passed in. An empty
  // message counts as found, since ?? only skips null and undefined. The value is fixed on
  // opening, so later changes to the post don't move what isChanged compares with.
  const [original] = useState(
    () => underWay.get(post.id)?.message ?? getPost(getState(), post.id)?.message ?? post.message,
  );
  // Made once, and held here rather than in the field, so that the text outlives the field while
  // it is unmounted.
  const [text] = useState(() => createLiveText(original));
  const isChanged = () => text.get().text !== original;
  // A post of files alone has no text.
  const isEmpty = useLivePart(text, () => text.get().text === "" && isChanged());
  useEffect(() => setButtons({ left: { id: CLOSE, icon: closeButton } }), [setButtons, closeButton]);

  const { isSaving, error, leave } = useSaveButton({
    id: "edit-post",
    title: { id: "edit_post.save", defaultMessage: "Save" },
    isEnabled: !isEmpty,
    async save() {
      const message = text.get().text;
      // Has to be read before the entry is replaced below, otherwise this edit would wait for
      // itself. Say "a" is on its way and "b" is saved: "b" takes the answer of "a" here, puts
      // itself into the map and is sent only when "a" is done.
      const previous = underWay.get(post.id)?.answer;
      const send = async () => {
        await previous;
        // What others have changed since stays, also a pin of which this device hasn't heard yet.
        const { is_pinned, ...latest } = getPost(getState(), post.id) ?? post;
        // The post is read after the wait, so it includes what the earlier edit has brought into
        // the store. Only the message is replaced.
        return dispatch(editPost({ ...latest, message }));
      };
      // Called without await, so that the map has the entry before anything else can run. A
      // further save then finds this one.
      const answer = send();
      underWay.set(post.id, { message, answer });
      const { error } = await answer;
      // A later edit may have taken the entry meanwhile. In the example above, "a" finishes, finds
      // the answer of "b" and leaves it there; "b" deletes it at the end.
      if (underWay.get(post.id)?.answer === answer) {
        underWay.delete(post.id);
      }
      return error;
    },
    close: () => void pop(),
    isChanged,
    getWritten: () => [text.get().text],
  });
  useScreenEvents({ barButtons: { [CLOSE]: leave } });

  // The field goes away while saving. After a failure it comes back with the typed text, as that
  // is held above, and with the error over it.
  if (isSaving) {
    return <Loading />;
  }
  return (
    <KeyboardSafeLayout>
      {error && (
        <View style={styles.error}>
          <ErrorLabel error={error} />
        </View>
      )}
      <MessageField text={text} />
    </KeyboardSafeLayout>
  );
}

function MessageField({ text }: { text: LiveText }) {
  const { deviceHeight } = useSelector(getDimensions);
  const { centerChannelColor } = useTheme();
  const input = useRef<TextInput>(null);
  const field = useLiveTextInput(input, text);
  // The height is half the device's less 40, so 800 gives 360.
  return (
    <QuickTextInput
      ref={input}
      {...field}
      autoFocus
      multiline
      numberOfLines={10}
      placeholder={{ id: "edit_post.editPost", defaultMessage: "Edit the post..." }}
      placeholderTextColor={changeOpacity(centerChannelColor, 0.4)}
      textAlignVertical="top"
      underlineColorAndroid="transparent"
      style={[styles.input, { height: deviceHeight / 2 - 40, color: centerChannelColor }]}
    />
  );
}

const styles = StyleSheet.create({
  error: { paddingHorizontal: 15, paddingTop: 10 },
  // The cursor shows where one is: there is nothing else to write in.
  input: { flexShrink: 1, padding: 15, fontSize: 15, lineHeight: 20, outlineStyle: "solid", outlineWidth: 0 },
});
