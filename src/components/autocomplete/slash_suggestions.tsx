import { Text, View } from "react-native";
import { useSelector } from "react-redux";
import { loadCommandsIfNecessary } from "@/actions/integrations/integrations";
import type { SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { matchSlash } from "@/model/suggestions/triggers";
import type { CommandRecord } from "@/model/types/integrations";
import { getCurrentTeamId } from "@/selectors/common";
import { getOfferedCommands } from "@/selectors/integrations";

const ROW_HEIGHT = 55;

/** Only commands that others have made have an id. */
const getKey = ({ id, trigger }: CommandRecord): string => id ?? trigger;

/** The case of letters counts. */
const filterSlashSuggestions = (term: string, commands: readonly CommandRecord[]): CommandRecord[] =>
  commands.filter(
    ({ trigger, display_name = "" }) => trigger.startsWith(term) || display_name.startsWith(term),
  );

function SlashSuggestionItem({ command }: { command: CommandRecord }) {
  const styles = getStyles(useTheme());
  const { trigger, auto_complete_hint = "", auto_complete_desc } = command;
  return (
    <View style={styles.texts}>
      <Text numberOfLines={1} style={styles.command}>{`/${trigger} ${auto_complete_hint}`}</Text>
      <Text numberOfLines={1} style={styles.description}>
        {auto_complete_desc}
      </Text>
    </View>
  );
}

/** Which commands begin with what is written, while that is nothing else. */
export function useSlashSuggestions(writing: Writing): SuggestionSection[] {
  const trigger = useTrigger(writing, matchSlash);
  const teamId = useSelector(getCurrentTeamId);
  const offered = useSelector(getOfferedCommands);
  useServerAnswers(trigger?.term, () => loadCommandsIfNecessary(teamId));
  const commands = new Map(
    trigger && filterSlashSuggestions(trigger.term, offered).map((command) => [getKey(command), command]),
  );
  const ids = [...commands.keys()];
  return trigger && ids.length > 0
    ? [
        {
          key: "commands",
          ids,
          isComplete: [...commands.values()].some((command) => command.trigger === trigger.term),
          rowHeight: ROW_HEIGHT,
          renderRow(id) {
            const command = commands.get(id);
            return <>{command && <SlashSuggestionItem command={command} />}</>;
          },
          trigger,
          getCompletion: (id) => `/${commands.get(id)?.trigger} `,
        },
      ]
    : [];
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  texts: { flex: 1, gap: 2 },
  command: { fontSize: 13, color: centerChannelColor },
  description: { fontSize: 11, color: fadeText(centerChannelColor) },
}));
