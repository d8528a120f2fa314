/*
 * Lays out what is to be posted: the message field, one row for each shared file, and buttons that
 * lead to the choice of team and channel. The form holds no state of its own. The text and the two
 * ids come in as props, and edits and presses go back through the callbacks, so what was typed
 * outlives the form when the parent takes it off the screen. The names of the team and the channel
 * are looked up in the store by id, and so follow it when it changes.
 */
import { ScrollView, Text, TextInput, View } from "react-native";
import { LeastHeight } from "@/components/least_height";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import type { MessageDescriptor } from "@/i18n/message";
import type { SharedFile } from "@/model/files/shared_files";
import { SharedFileRow } from "@/screens/share_post/shared_file_row";
import { getChannel } from "@/selectors/channels";
import { getMySortedTeamIds, getTeam } from "@/selectors/teams";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * A limit for typing, not for what was shared. With 5200 shared characters the field allows 5200.
 * Once the user has cut them to 4500 it allows 4500, and from 4000 downwards the limit stays at
 * 4000. A fixed limit could cut a long shared text short.
 */
const MOST_CHARACTERS = 4000;
/** For a few lines of text and the buttons. */
const LEAST_HEIGHT = 240;

/** Stands where the name would; without a channel nothing can be sent. */
const SELECT_CHANNEL = { id: "mobile.routes.selectChannel", defaultMessage: "Select Channel" };

interface ShareButtonProps {
  label: MessageDescriptor;
  /**
   * Undefined while the store has no name to show. The button then falls back to an empty string
   * and keeps its label and arrow.
   */
  value: string | undefined;
  onPress: () => void;
}

/** Says where the post goes, and leads to the other places. */
function ShareButton({ label, value = "", onPress }: ShareButtonProps) {
  const styles = getStyles(useTheme());
  return (
    <Touchable onPress={useTapGuard(onPress)} style={styles.button} pressedStyle={styles.pressed}>
      <View style={styles.texts}>
        <Text style={styles.label}>{useFormatter().formatMessage(label)}</Text>
        <Text numberOfLines={1} style={styles.value}>
          {value}
        </Text>
      </View>
      <VectorIcon type="fontawesome" name="angle-right" size={24} style={styles.label} />
    </Touchable>
  );
}

interface ShareFormProps {
  text: string;
  onChangeText: (text: string) => void;
  files: readonly SharedFile[];
  teamId: string;
  /**
   * Undefined until a channel is known. The lookup then runs with an empty id, and the button asks
   * the user to select a channel.
   */
  channelId: string | undefined;
  onTeamPress: () => void;
  onChannelPress: () => void;
}

/** The message, its files, and where it goes. */
export function ShareForm({
  text,
  onChangeText,
  files,
  teamId,
  channelId = "",
  onTeamPress,
  onChannelPress,
}: ShareFormProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  // Stays undefined if no channel is found, which is what brings up SELECT_CHANNEL below. An empty
  // string here would defeat that, since the fallback is made with ??.
  const channelName = useSelector((state) => getChannel(state, channelId)?.display_name);
  const teamName = useSelector((state) => getTeam(state, teamId)?.display_name);
  // The team button appears from the second team on. With a single team there is nothing to
  // choose.
  const hasTeams = useSelector(getMySortedTeamIds).length > 1;
  // Also serves as the accessibility label of the field. Without a channel name the sentence
  // simply ends after "Write to".
  const placeholder = formatMessage(
    { id: "create_post.write", defaultMessage: "Write to {channelDisplayName}" },
    { channelDisplayName: channelName ?? "" },
  );
  return (
    <LeastHeight height={LEAST_HEIGHT}>
      <ScrollView style={styles.body} nestedScrollEnabled keyboardShouldPersistTaps="handled">
        <TextInput
          accessibilityLabel={placeholder}
          value={text}
          onChangeText={onChangeText}
          placeholder={placeholder}
          placeholderTextColor={changeOpacity(theme.centerChannelColor, 0.5)}
          // A longer text that was shared stays whole.
          maxLength={Math.max(MOST_CHARACTERS, text.length)}
          multiline
          autoCapitalize="sentences"
          textAlignVertical="top"
          underlineColorAndroid="transparent"
          style={styles.input}
        />
        {files.map((file) => (
          <SharedFileRow key={file.fullPath} file={file} />
        ))}
      </ScrollView>
      {hasTeams && (
        <ShareButton
          label={{ id: "mobile.share_extension.account", defaultMessage: "Account" }}
          value={teamName}
          onPress={onTeamPress}
        />
      )}
      <ShareButton
        label={{ id: "mobile.share_extension.channel", defaultMessage: "Channel" }}
        value={channelName ?? formatMessage(SELECT_CHANNEL)}
        onPress={onChannelPress}
      />
    </LeastHeight>
  );
}

/**
 * The body takes the height that the buttons leave over and scrolls within it, so a long message
 * or many files don't push the buttons away.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, linkColor }) => ({
  body: { flex: 1 },
  input: {
    minHeight: 140,
    margin: 15,
    padding: 10,
    fontSize: 15,
    lineHeight: 20,
    color: centerChannelColor,
    borderWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.2),
    borderRadius: 4,
    outlineColor: linkColor,
  },
  button: {
    minHeight: 60,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 15,
    borderTopWidth: 1,
    borderTopColor: changeOpacity(centerChannelColor, 0.1),
  },
  pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.06) },
  texts: { flex: 1 },
  label: { fontSize: 13, color: fadeText(centerChannelColor) },
  value: { marginTop: 2, fontSize: 15, color: centerChannelColor },
}));
