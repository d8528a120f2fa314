/*
 * Works out the suggestions for an at-mention: members of the channel, the handles that address
 * many at once, and people outside the channel. The text being written yields a trigger, whose
 * term filters the people in the store and also goes to the server. What the server knows reaches
 * the rows through the store. The three sections share one set of properties, and the special one
 * replaces some of them. Without a trigger there are no sections.
 */
import { Text } from "react-native";
import { autocompleteUsers } from "@/actions/people/users";
import { AtMentionItem } from "@/components/autocomplete/at_mention_item";
import { PLAIN_ROW_HEIGHT, type SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { useFoundIds } from "@/components/autocomplete/use_found_ids";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { LocalizedText } from "@/components/localized_text";
import { useSelector, useStore } from "@/components/store_hooks";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { MessageDescriptor } from "@/i18n/message";
import { getMentionName } from "@/model/people/user_utils";
import { matchAtMention } from "@/model/suggestions/triggers";
import { textRun } from "@/platform/views/text_run";
import { getDefaultChannel } from "@/selectors/channels";
import { getCurrentTeamId } from "@/selectors/common";
import { filterMembersInChannel, filterMembersNotInChannel } from "@/selectors/suggested_people";
import { getUser, getUserByUsername } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

const SPECIAL_MENTIONS = new Map<string, MessageDescriptor>([
  ["all", { id: "suggestion.mention.all", defaultMessage: "Notifies everyone in this channel" }],
  ["channel", { id: "suggestion.mention.channel", defaultMessage: "Notifies everyone in this channel" }],
  ["here", { id: "suggestion.mention.here", defaultMessage: "Notifies everyone online in this channel" }],
]);

/**
 * The order of the map is the order of the rows, and it also decides which handle wins when
 * several fit.
 */
const SPECIAL_HANDLES = [...SPECIAL_MENTIONS.keys()];

/** Whether the name mentions somebody as it stands. */
const isMention = (state: StoreState, name = ""): boolean =>
  SPECIAL_MENTIONS.has(name) || getUserByUsername(state, name) !== undefined;

function SpecialMentionItem({ completeHandle }: { completeHandle: string }) {
  const styles = getStyles(useTheme());
  const plaza = useSelector((state) => getDefaultChannel(state)?.display_name);
  // A handle that is not in the map has no description, and its row then shows the handle alone.
  const description = SPECIAL_MENTIONS.get(completeHandle);
  return (
    <>
      <VectorIcon type="fontawesome" name="users" size={14} style={styles.icon} />
      <Text numberOfLines={1} style={styles.text}>
        {textRun(`@${completeHandle}`)}
        {description && (
          <>
            {textRun(" - ")}
            <LocalizedText {...description} values={{ plaza }} style={styles.description} />
          </>
        )}
      </Text>
    </>
  );
}

/** Who can be mentioned in a channel with what is being written. */
export function useAtMentionSuggestions(writing: Writing, channelId: string): SuggestionSection[] {
  // Every hook runs before the early return below, because React needs the same hooks in each
  // render, with or without a trigger. Until there is one, `term` is undefined.
  const { getState } = useStore();
  const trigger = useTrigger(writing, matchAtMention);
  const term = trigger?.term;
  const teamId = useSelector(getCurrentTeamId);
  const members = useFoundIds((state, name) => filterMembersInChannel(state, channelId, name), term);
  const others = useFoundIds((state, name) => filterMembersNotInChannel(state, channelId, name), term);
  // True once the term is exactly a special handle or a known username: "here" is complete, while
  // "her" is not unless somebody has that name.
  const isComplete = useSelector((state) => isMention(state, term));
  useServerAnswers(term, (name) => autocompleteUsers(name, teamId, channelId));
  if (!trigger) {
    return [];
  }
  // The first handle that begins with the term: "c" gives "channel", "x" gives nothing. An empty
  // term fits them all and gives "all". A single fit is enough to list all three handles below,
  // with this one marked as the likeliest.
  const special = SPECIAL_HANDLES.find((handle) => handle.startsWith(trigger.term));
  // Nobody calls everybody by a slip of the finger.
  const isSpecialComplete = isComplete || trigger.term === "";
  // The sections spread this first and then set their own properties. The order matters: a spread
  // at the end would undo what the special section replaces.
  const people = {
    match: matchAtMention,
    isComplete,
    rowHeight: PLAIN_ROW_HEIGHT,
    renderRow: (id: string) => <AtMentionItem userId={id} />,
    // Looks the person up when the completion is asked for, not when the row was drawn. The space
    // at the end separates the mention from the next word.
    getCompletion: (id: string) => `@${getMentionName(getUser(getState(), id) ?? {})} `,
  };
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
      isComplete: isSpecialComplete,
      // The ids of this section are handles, not user ids, so both the row and the completion have
      // to differ from those of people.
      renderRow: (id: string) => <SpecialMentionItem completeHandle={id} />,
      getCompletion: (id: string) => `@${id} `,
    },
    {
      ...people,
      key: "outChannel",
      title: { id: "suggestion.mention.nonmembers", defaultMessage: "Not in Channel" },
      ids: others,
    },
  ];
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  text: { flex: 1, marginLeft: 8, fontSize: 15, color: centerChannelColor },
  description: { color: fadeText(centerChannelColor) },
  icon: { width: 22, textAlign: "center", color: changeOpacity(centerChannelColor, 0.7) },
}));
