/*
 * Draws the form for a channel's name, purpose and header without holding the texts itself: an
 * edit goes up through onChange as a whole new set, and the values come back as props. Two refs
 * steer the scrolling, so that the header field at the bottom stays in view when the keyboard
 * takes its room. While the channel is being saved, a loading sign replaces the form.
 */
import { useRef } from "react";
import { ScrollView, View } from "react-native";
import { ErrorLabel, type ShownError } from "@/components/error_label";
import { TextSetting } from "@/components/form/text_setting";
import { Loading } from "@/components/loading";
import { makeStyleSheetFromTheme, tintGround } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { isDirectChannel, isGroupChannel } from "@/model/channels/channel_utils";
import { ViewTypes } from "@/model/constants/view";
import type { ChannelRecord, ChannelType } from "@/model/types/channels";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";

/** What people write about a channel. */
export type ChannelTexts = Pick<ChannelRecord, "display_name" | "purpose" | "header">;

interface EditChannelInfoProps {
  channelType: ChannelType;
  texts: ChannelTexts;
  /**
   * Gets all three texts at each change, the untouched ones included, so the parent can store the
   * object as it is.
   */
  onChange: (texts: ChannelTexts) => void;
  isSaving: boolean;
  error?: ShownError;
}

/** The form for the texts of a channel. Conversations are called by their people and have no purpose. */
export function EditChannelInfo({ channelType, texts, onChange, isSaving, error }: EditChannelInfoProps) {
  const styles = getStyles(useTheme());
  const scroll = useRef<ScrollView>(null);
  // A ref and not state, because nothing drawn depends on it and the layout event has to read the
  // newest value without waiting for a render.
  const isInLastField = useRef(false);
  // Called on focus and again on layout. On focus the view may still have its full height, and the
  // second call makes up for the room lost since. In the other fields it does nothing, or a layout
  // change would pull the form away from where the user is typing.
  const showEnd = () => {
    if (isInLastField.current) {
      scroll.current?.scrollToEnd();
    }
  };
  // Ends the editing after a tap beside the fields. The form's view claims such touches as
  // responder, and their release leads here.
  const leaveFields = () => {
    dismissKeyboard();
    scroll.current?.scrollTo({ y: 0 });
  };
  // The ids of the fields double as keys of the texts, so they have to stay the same. With the
  // name "Bugs" and an empty purpose, a change of "purpose" to "Reports" hands up "Bugs",
  // "Reports" and the old header.
  const change = (name: keyof ChannelTexts, text: string) => onChange({ ...texts, [name]: text });
  // Direct and group conversations alike are left with the header field alone.
  const isConversation = isDirectChannel({ type: channelType }) || isGroupChannel({ type: channelType });

  // Stands after the hooks, which must run in the same order at every render. Nothing typed is
  // lost when the fields go away, since the parent holds the texts.
  if (isSaving) {
    return <Loading />;
  }
  return (
    <KeyboardSafeLayout>
      <ScrollView
        ref={scroll}
        // The keyboard comes after the focus.
        onLayout={showEnd}
        keyboardShouldPersistTaps="handled"
        style={styles.page}
        contentContainerStyle={styles.content}
      >
        <View style={styles.form} onStartShouldSetResponder={() => true} onResponderRelease={leaveFields}>
          {error && (
            <View style={styles.error}>
              <ErrorLabel error={error} />
            </View>
          )}
          {!isConversation && (
            <>
              <TextSetting
                id="display_name"
                label={{ id: "channel_modal.name", defaultMessage: "Name" }}
                placeholder={{
                  id: "channel_modal.nameEx",
                  defaultMessage: 'E.g.: "Bugs", "Marketing", "客户支持"',
                }}
                value={texts.display_name}
                onChange={change}
                maxLength={ViewTypes.MAX_CHANNELNAME_LENGTH}
              />
              <TextSetting
                id="purpose"
                label={{ id: "channel_modal.purpose", defaultMessage: "Purpose" }}
                optional
                placeholder={{
                  id: "channel_modal.purposeEx",
                  defaultMessage: 'E.g.: "A channel to file bugs and improvements"',
                }}
                helpText={{
                  id: "channel_modal.descriptionHelp",
                  defaultMessage: "Describe how this channel should be used.",
                }}
                value={texts.purpose}
                onChange={change}
                multiline
                height={110}
              />
            </>
          )}
          <TextSetting
            id="header"
            label={{ id: "channel_modal.header", defaultMessage: "Header" }}
            optional
            placeholder={{
              id: "channel_modal.headerEx",
              defaultMessage: 'E.g.: "[Link Title](http://example.com)"',
            }}
            helpText={{
              id: "channel_modal.headerHelp",
              defaultMessage:
                "Set text that will appear in the header of the channel beside the channel name. For example, include frequently used links by typing [Link Title](http://example.com).",
            }}
            value={texts.header}
            onChange={change}
            onFocus={() => {
              // Has to come before the call, which would otherwise find the old value and not
              // scroll.
              isInLastField.current = true;
              showEnd();
            }}
            onBlur={() => {
              // From here on a layout change, such as the keyboard leaving, no longer scrolls to
              // the end.
              isInLastField.current = false;
            }}
            multiline
            height={110}
          />
        </View>
      </ScrollView>
    </KeyboardSafeLayout>
  );
}

/**
 * Content and form both grow, so a short form still reaches the bottom of the page and a tap in
 * the empty space below the fields gets to leaveFields. The error's negative margin draws the
 * first field 10 closer to it.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { flex: 1, backgroundColor: tintGround(centerChannelColor) },
  content: { flexGrow: 1 },
  form: { flexGrow: 1, paddingBottom: 30 },
  error: { marginTop: 24, marginBottom: -10, marginHorizontal: 15 },
}));
