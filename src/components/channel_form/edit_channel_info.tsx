import { useRef } from "react";
import { ScrollView, View } from "react-native";
import { ErrorLabel, type ShownError } from "@/components/error_label";
import { FormField } from "@/components/form_field";
import { Loading } from "@/components/loading";
import { ThemedStatusBar } from "@/components/screen_container/themed_status_bar";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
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
  onChange: (texts: ChannelTexts) => void;
  isSaving: boolean;
  error?: ShownError;
}

/** The form for the texts of a channel. Conversations are called by their people and have no purpose. */
export function EditChannelInfo({ channelType, texts, onChange, isSaving, error }: EditChannelInfoProps) {
  const styles = getStyles(useTheme());
  const scroll = useRef<ScrollView>(null);
  const isInLastField = useRef(false);
  const showEnd = () => {
    if (isInLastField.current) {
      scroll.current?.scrollToEnd();
    }
  };
  const leaveFields = () => {
    dismissKeyboard();
    scroll.current?.scrollTo({ y: 0 });
  };
  const change = (name: keyof ChannelTexts) => (text: string) => onChange({ ...texts, [name]: text });
  const isConversation = isDirectChannel({ type: channelType }) || isGroupChannel({ type: channelType });

  if (isSaving) {
    return (
      <>
        <ThemedStatusBar />
        <Loading />
      </>
    );
  }
  return (
    <KeyboardSafeLayout>
      <ThemedStatusBar />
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
              <FormField
                label={{ id: "channel_modal.name", defaultMessage: "Name" }}
                placeholder={{
                  id: "channel_modal.nameEx",
                  defaultMessage: 'E.g.: "Bugs", "Marketing", "客户支持"',
                }}
                value={texts.display_name}
                onChangeText={change("display_name")}
                maxLength={ViewTypes.MAX_CHANNELNAME_LENGTH}
              />
              <FormField
                label={{ id: "channel_modal.purpose", defaultMessage: "Purpose" }}
                isOptional
                placeholder={{
                  id: "channel_modal.purposeEx",
                  defaultMessage: 'E.g.: "A channel to file bugs and improvements"',
                }}
                helpText={{
                  id: "channel_modal.descriptionHelp",
                  defaultMessage: "Describe how this channel should be used.",
                }}
                value={texts.purpose}
                onChangeText={change("purpose")}
                multiline
              />
            </>
          )}
          <FormField
            label={{ id: "channel_modal.header", defaultMessage: "Header" }}
            isOptional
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
            onChangeText={change("header")}
            onFocus={() => {
              isInLastField.current = true;
              showEnd();
            }}
            onBlur={() => {
              isInLastField.current = false;
            }}
            multiline
          />
        </View>
      </ScrollView>
    </KeyboardSafeLayout>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { flex: 1, backgroundColor: changeOpacity(centerChannelColor, 0.03) },
  content: { flexGrow: 1 },
  form: { flexGrow: 1, paddingBottom: 30 },
  error: { marginTop: 24, marginBottom: -10, marginHorizontal: 15 },
}));
