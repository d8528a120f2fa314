/*
 * Asks how the chats of the other person in an outside conversation are to be treated, and sends
 * the answer to the server. The current channel leads to that person, and the stored rule for them
 * decides whether the question is shown at all. When the person's profile is there, their rule is
 * requested, which may make the prompt appear or go. The answers live in local state until the
 * button is pressed; then they go out together with both ids. Nothing is closed by hand: the
 * prompt leaves when the stored mode is no longer one that asks.
 */
import { useEffect, useState } from "react";
import { ScrollView, Text, TextInput } from "react-native";
import { shallowEqual } from "react-redux";
import { createChatAccessRule, getChatAccessRulesByIds } from "@/actions/people/chat_access_rules";
import type { ChatAccessChoice } from "@/client/routes/vendor";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { LocalizedText } from "@/components/localized_text";
import { showOptionsModal } from "@/components/options_modal/show_options_modal";
import { RadioOptionGroup } from "@/components/radio_option_group";
import { NOT_SAVED } from "@/components/settings/use_save_preference";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { TextButton } from "@/components/text_button";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { isOutsideChannel } from "@/model/channels/channel_utils";
import { getCurrentChannel } from "@/selectors/channels";
import { getChatAccessRule } from "@/selectors/contacts";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

/** The user hasn't decided yet, or may want to decide anew. */
const ASKING_MODES: readonly (number | undefined)[] = [10, 13, 14, 99];

/**
 * The keys are the values of the rule that is sent, the texts only their labels. A rule added here
 * also has to be added to the list of options in the prompt, which sets their order.
 */
const RULES = {
  once: {
    id: "mobile.chat_access_rule.once",
    defaultMessage: "Accept Once (this allows the chat once, until it is closed)",
  },
  never: { id: "mobile.chat_access_rule.never", defaultMessage: "Never Ask (this always allows that chat)" },
  ignore: { id: "mobile.chat_access_rule.ignore", defaultMessage: "Ignore" },
  block: { id: "mobile.chat_access_rule.block", defaultMessage: "Block {name}" },
};
/** Once it is chosen, and asks for how long. */
const IGNORE_FOR = { id: "mobile.chat_access_rule.ignore_for", defaultMessage: "Ignore For" };

/**
 * The key goes into the rule as ignoretype, and the label is shown both in the closed field and in
 * the list of units.
 */
const UNITS = {
  hours: { id: "mobile.chat_access_rule_duration.hours", defaultMessage: "Hours" },
  days: { id: "mobile.chat_access_rule_duration.days", defaultMessage: "Days" },
};

const PRESENCES = {
  yes: { id: "mobile.channel_info.alertYes", defaultMessage: "Yes" },
  no: { id: "mobile.channel_info.alertNo", defaultMessage: "No" },
};

/**
 * Gathers all the prompt needs in one flat object of strings and booleans. Being flat matters:
 * shallowEqual then sees two results as equal although each call makes a new object.
 */
function selectQuestion(state: StoreState) {
  const channel = getCurrentChannel(state);
  // In any other kind of channel the id stays empty, and so it does when no teammate is recorded.
  // The lookups below still run, with an id that stands for nobody.
  const otherUserId = channel && isOutsideChannel(channel) ? (channel.teammate_id ?? "") : "";
  const other = getUser(state, otherUserId);
  // The profile and the rule are looked up separately, so isAsked can be true while isKnown is
  // still false. In that case the name is empty and pressing the button sends nothing. A person
  // without a rule has the mode undefined, which isn't among the asking modes, so the prompt stays
  // away until a rule is there.
  return {
    channelId: channel?.id ?? "",
    otherUserId,
    isKnown: other !== undefined,
    name: other ? `${other.first_name} ${other.last_name}` : "",
    isAsked: ASKING_MODES.includes(getChatAccessRule(state, otherUserId)?.mode),
  };
}

/** Asks how to treat the chats of somebody outside. What was chosen stays when another channel is opened. */
export function ChatAccessRulePrompt() {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const { formatMessage } = formatter;
  const styles = getStyles(useTheme());
  const { channelId, otherUserId, isKnown, name, isAsked } = useSelector(selectQuestion, shallowEqual);
  // These four values sit in the component and not in the store. Returning null further down
  // doesn't unmount it, so they also outlast the time in which nothing is asked.
  const [rule, setRule] = useState<ChatAccessChoice["rule"]>("once");
  const [presence, setPresence] = useState<ChatAccessChoice["presence"]>("yes");
  const [ignorefor, setIgnoreFor] = useState("");
  const [ignoretype, setIgnoreType] = useState<ChatAccessChoice["ignoretype"]>("hours");
  // Runs even while the prompt is hidden, and has to, since the rule it requests decides whether
  // to ask. With isKnown among the dependencies, the request is made up for when the profile
  // arrives after the channel has been opened.
  useEffect(() => {
    if (isKnown) {
      void dispatch(getChatAccessRulesByIds([otherUserId]));
    }
  }, [dispatch, otherUserId, isKnown]);
  // Stands below the hooks, whose order must not depend on the answer.
  if (!isAsked) {
    return null;
  }

  // Takes the person and the channel from the latest render, so after a change of channel the kept
  // choices apply to the person now shown. A failure is reported in an alert, and the choices stay
  // as they were for another try.
  const create = () => {
    if (isKnown) {
      const choice = { rule, ignorefor, ignoretype, presence, otherUserId, channelId };
      void dispatch(
        createChatAccessRule(choice, (error) => alertErrorWithFallback(formatter, error, NOT_SAVED)),
      );
    }
  };
  // Built on each render but placed only beneath the "ignore" option while that is chosen. Its
  // number and unit are held by the component above, so switching to another option and back
  // doesn't lose them.
  const duration = (
    <>
      <TextInput
        accessibilityLabel={formatMessage(IGNORE_FOR)}
        value={ignorefor}
        onChangeText={setIgnoreFor}
        keyboardType="numeric"
        maxLength={2}
        style={styles.number}
      />
      <Touchable
        onPress={() =>
          showOptionsModal({
            items: (["hours", "days"] as const).map((unit) => ({
              text: UNITS[unit],
              // Only the unit changes: 12 with "hours" becomes 12 with "days", and the number
              // isn't converted.
              action: () => setIgnoreType(unit),
            })),
          })
        }
        style={styles.unit}
      >
        <LocalizedText {...UNITS[ignoretype]} style={styles.text} />
        <VectorIcon type="fontawesome" name="caret-down" size={14} style={styles.text} />
      </Touchable>
    </>
  );
  // Used twice, as the visible text and as the name of the radio group, so that both say the same.
  const question = formatMessage(
    {
      id: "mobile.chat_access_rule.question",
      defaultMessage: "{name} would like to chat with you.\nPlease choose:",
    },
    { name },
  );
  const presenceQuestion = formatMessage({
    id: "mobile.chat_access_rule.presence",
    defaultMessage: "Share your chat presence?",
  });
  return (
    <ScrollView
      style={styles.prompt}
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
    >
      <Text style={styles.text}>{question}</Text>
      <RadioOptionGroup
        name={question}
        onSelect={setRule}
        options={(["once", "never", "ignore", "block"] as const).map((value) => {
          // True for one option at most. With rule "ignore", that option changes its label from
          // "Ignore" to "Ignore For" and gets the duration fields. For the others details is
          // false, and they keep their own label. The name is passed along for each label, though
          // only "block" has a place for it.
          const isIgnored = value === "ignore" && rule === "ignore";
          return {
            value,
            checked: value === rule,
            label: formatMessage(isIgnored ? IGNORE_FOR : RULES[value], { name }),
            details: isIgnored && duration,
          };
        })}
      />
      <Text style={styles.text}>{presenceQuestion}</Text>
      <RadioOptionGroup
        name={presenceQuestion}
        onSelect={setPresence}
        options={(["yes", "no"] as const).map((value) => ({
          value,
          checked: value === presence,
          label: formatMessage(PRESENCES[value]),
        }))}
      />
      <TextButton
        id="post_body.chat_access_rule.createRule"
        defaultMessage="Create Rule"
        onPress={create}
        style={styles.button}
        textStyle={styles.buttonText}
      />
    </ScrollView>
  );
}

/**
 * With a basis of 0 the height comes from the share alone and not from the content: next to a
 * sibling with flex 1 the prompt takes 1.6 of 2.6 parts, about 62 percent. What doesn't fit is
 * scrolled. The minimum of 44 keeps a strip of it visible when there is little room, for instance
 * above an open keyboard.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor, linkColor }) => ({
  /** The posts above have the rest. */
  prompt: {
    minHeight: 44,
    flexGrow: 1.6,
    flexBasis: 0,
    borderTopWidth: 1,
    borderTopColor: changeOpacity(centerChannelColor, 0.2),
  },
  content: { paddingHorizontal: 15, paddingVertical: 10, gap: 2 },
  text: { fontSize: 15, lineHeight: 20, color: centerChannelColor },
  number: {
    width: 56,
    height: 44,
    fontSize: 15,
    textAlign: "center",
    color: centerChannelColor,
    borderBottomWidth: 1,
    borderBottomColor: changeOpacity(centerChannelColor, 0.5),
  },
  unit: {
    width: 120,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 10,
  },
  button: {
    width: 160,
    marginTop: 5,
    alignSelf: "center",
    borderRadius: 22,
    backgroundColor: linkColor,
  },
  buttonText: { fontSize: 15, fontWeight: "600", color: centerChannelBg },
}));
