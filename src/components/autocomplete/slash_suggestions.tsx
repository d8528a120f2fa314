/*
 * Suggests slash commands whose trigger or display name begins with the term, and completes the
 * text with the trigger of the chosen one. The hook asks for the commands and reads them from the
 * state, so the list fills once they arrive. Between selector, row and completion a command is
 * passed on as a key from `getKey`, which `findCommand` turns back into its record.
 */
import { Text, View } from "react-native";
import { loadCommandsIfNecessary } from "@/actions/integrations/integrations";
import type { SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { useFoundIds } from "@/components/autocomplete/use_found_ids";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { useSelector, useStore } from "@/components/store_hooks";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { matchSlash } from "@/model/suggestions/triggers";
import type { CommandRecord } from "@/model/types/integrations";
import { getCurrentTeamId } from "@/selectors/common";
import { getOfferedCommands } from "@/selectors/integrations";
import { createIdsSelector } from "@/selectors/memoize";
import type { StoreState } from "@/state/types/store";
import { toVisibleText } from "@/utils/visible_text";

/**
 * The list reckons the place of a row from this number and does not measure. Both lines of text
 * and the gap between them have to fit, so larger fonts below need a larger height here.
 */
const ROW_HEIGHT = 55;

/** Only commands that others have made have an id. */
const getKey = ({ id, trigger }: CommandRecord): string => id ?? trigger;

/** The case of letters counts. */
const filterCommands = createIdsSelector(
  [getOfferedCommands, (_state: StoreState, term: string) => term],
  (commands, term) =>
    commands
      .filter(({ trigger, display_name = "" }) => trigger.startsWith(term) || display_name.startsWith(term))
      .map(getKey),
);

/**
 * Compares keys and not ids, as a command without an id is known by its trigger. The result is
 * undefined once the command is no longer offered, which is why callers use `?.`.
 */
const findCommand = (state: StoreState, key: string): CommandRecord | undefined =>
  getOfferedCommands(state).find((command) => getKey(command) === key);

/**
 * Looks up its own record, so a row changes with its command even if the list of keys stays the
 * same. A missing hint or description leaves its text empty.
 */
function SlashSuggestionItem({ commandKey }: { commandKey: string }) {
  const styles = getStyles(useTheme());
  const command = useSelector((state) => findCommand(state, commandKey));
  return (
    <View style={styles.texts}>
      <Text numberOfLines={1} style={styles.command}>
        {`/${command?.trigger} ${toVisibleText(command?.auto_complete_hint ?? "")}`}
      </Text>
      <Text numberOfLines={1} style={styles.description}>
        {toVisibleText(command?.auto_complete_desc ?? "")}
      </Text>
    </View>
  );
}

/** Which commands begin with what is written, while that is nothing else. */
export function useSlashSuggestions(writing: Writing): SuggestionSection[] {
  const { getState } = useStore();
  const term = useTrigger(writing, matchSlash)?.term;
  const teamId = useSelector(getCurrentTeamId);
  const ids = useFoundIds(filterCommands, term);
  // Only the trigger counts here, though the filter also looks at display names. With a command
  // "away", the term "away" is complete and a key does not choose it unasked, while "awa" is not.
  const isComplete = useSelector((state) =>
    getOfferedCommands(state).some(({ trigger }) => trigger === term),
  );
  // The term decides when to ask, not what for: the action gets just the team, and
  // `filterCommands` does the narrowing.
  useServerAnswers(term, () => loadCommandsIfNecessary(teamId));
  return [
    {
      key: "commands",
      ids,
      isComplete,
      rowHeight: ROW_HEIGHT,
      renderRow: (id) => <SlashSuggestionItem commandKey={id} />,
      match: matchSlash,
      // The slash is written anew because the completion replaces the whole trigger, and the space
      // ends the command: "away" gives "/away ".
      getCompletion: (id) => `/${findCommand(getState(), id)?.trigger} `,
    },
  ];
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  texts: { flex: 1, gap: 2 },
  command: { fontSize: 13, color: centerChannelColor },
  description: { fontSize: 11, color: fadeText(centerChannelColor) },
}));
