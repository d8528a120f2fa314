import { useDeferredValue } from "react";
import { Text } from "react-native";
import { useSelector, useStore } from "react-redux";
import { autocompleteUsers } from "@/actions/people/users";
import type { SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { useFoundIds } from "@/components/autocomplete/use_found_ids";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { LocalizedText } from "@/components/localized_text";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { MessageDescriptor } from "@/i18n/message";
import { getFullName } from "@/model/people/user_utils";
import { matchAtMention } from "@/model/suggestions/triggers";
import { getDefaultChannel } from "@/selectors/channels";
import { getCurrentTeamId } from "@/selectors/common";
import { filterMembersInChannel, filterMembersNotInChannel } from "@/selectors/suggested_people";
import { getUser, getUsersByUsername } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

const ROW_HEIGHT = 44;

const SPECIAL_MENTIONS = new Map<string, MessageDescriptor>([
  ["all", { id: "suggestion.mention.all", defaultMessage: "Notifies everyone in this channel" }],
  ["channel", { id: "suggestion.mention.channel", defaultMessage: "Notifies everyone in this channel" }],
  ["here", { id: "suggestion.mention.here", defaultMessage: "Notifies everyone online in this channel" }],
]);

const SPECIAL_HANDLES = [...SPECIAL_MENTIONS.keys()];

/** Whether a name mentions somebody as it stands. */
const isMention = (name: string, users: ReadonlyMap<string, unknown>): boolean =>
  SPECIAL_MENTIONS.has(name) || users.has(name);

function AtMentionItem({ userId }: { userId: string }) {
  const styles = getStyles(useTheme());
  const name = useSelector((state: StoreState) => getFullName(getUser(state, userId) ?? {}));
  // The names show with the character that was typed. Pictures take longer to draw.
  const hasPicture = useDeferredValue(true, false);
  return (
    <>
      {hasPicture && <UserAvatar userId={userId} size={20} statusSize={10} />}
      <Text numberOfLines={1} style={[styles.text, !hasPicture && styles.alone]}>
        {name}
      </Text>
    </>
  );
}

function SpecialMentionItem({ completeHandle }: { completeHandle: string }) {
  const styles = getStyles(useTheme());
  const plaza = useSelector((state: StoreState) => getDefaultChannel(state)?.display_name);
  const description = SPECIAL_MENTIONS.get(completeHandle);
  return (
    <>
      <VectorIcon type="fontawesome" name="users" size={14} style={styles.icon} />
      <Text numberOfLines={1} style={styles.text}>
        {`@${completeHandle}`}
        {description && (
          <>
            {" - "}
            <LocalizedText {...description} values={{ plaza }} style={styles.description} />
          </>
        )}
      </Text>
    </>
  );
}

/** Who can be mentioned in a channel with what is being written. */
export function useAtMentionSuggestions(writing: Writing, channelId: string): SuggestionSection[] {
  const { getState } = useStore<StoreState>();
  const trigger = useTrigger(writing, matchAtMention);
  const term = trigger?.term;
  const teamId = useSelector(getCurrentTeamId);
  const members = useFoundIds((state, name) => filterMembersInChannel(state, channelId, name), term);
  const others = useFoundIds((state, name) => filterMembersNotInChannel(state, channelId, name), term);
  useServerAnswers(term, (name) => autocompleteUsers(name, teamId, channelId));
  const isComplete = useSelector(
    (state: StoreState) => term !== undefined && isMention(term, getUsersByUsername(state)),
  );
  if (!trigger) {
    return [];
  }
  const people = {
    trigger,
    isComplete,
    rowHeight: ROW_HEIGHT,
    renderRow: (id: string) => <AtMentionItem userId={id} />,
    getCompletion(id: string) {
      const { first_name = "", last_name = "" } = getUser(getState(), id) ?? {};
      return `@${first_name}${last_name} `;
    },
  };
  const special = SPECIAL_HANDLES.find((handle) => handle.startsWith(trigger.term));
  return [
    {
      ...people,
      key: "inChannel",
      title: { id: "suggestion.mention.members", defaultMessage: "Channel Members" },
      ids: members,
    },
    {
      ...people,
      key: "special",
      title: { id: "suggestion.mention.special", defaultMessage: "Special Mentions" },
      ids: special === undefined ? [] : SPECIAL_HANDLES,
      likeliestId: special,
      // Nobody calls everybody by a slip of the finger.
      isComplete: isComplete || trigger.term === "",
      renderRow: (id: string) => <SpecialMentionItem completeHandle={id} />,
      getCompletion: (id: string) => `@${id} `,
    },
    {
      ...people,
      key: "outChannel",
      title: { id: "suggestion.mention.nonmembers", defaultMessage: "Not in Channel" },
      ids: others,
    },
  ].filter(({ ids }) => ids.length > 0);
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  text: { flex: 1, marginLeft: 8, fontSize: 15, color: centerChannelColor },
  alone: { marginLeft: 30 },
  description: { color: changeOpacity(centerChannelColor, 0.6) },
  icon: { width: 22, textAlign: "center", color: changeOpacity(centerChannelColor, 0.7) },
}));
