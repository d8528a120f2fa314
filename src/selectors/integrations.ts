import { createSelector } from "reselect";
import type { ChoiceOption, CommandPlace, InteractiveDialogRecord } from "@/model/types/integrations";
import { getAllChannels, getCurrentTeamId } from "@/selectors/common";
import type { StoreState } from "@/state/types/store";
import { compareDefault } from "@/utils/collation";

export const getCommands = (state: StoreState) => state.entities.integrations.commands;
export const getSystemCommands = (state: StoreState) => state.entities.integrations.systemCommands;
export const getAllCommands = createSelector(
  [getCommands, getSystemCommands],
  (commands, systemCommands) => ({
    ...commands,
    ...systemCommands,
  }),
);

/** The commands to offer in the current team; the built-in ones belong to none. */
export const getAutocompleteCommandsList = createSelector(
  [getAllCommands, getCurrentTeamId],
  (commands, teamId) =>
    Object.values(commands)
      .filter(({ auto_complete, team_id }) => auto_complete && (!team_id || team_id === teamId))
      .sort((a, b) => compareDefault(a.display_name ?? "", b.display_name ?? "")),
);

/** What the app does in ways of its own, or not at all. */
const HIDDEN_COMMANDS = new Set(
  "collapse expand join open leave logout msg grpmsg rename invite_people shortcuts search help settings remove".split(
    " ",
  ),
);

export const getOfferedCommands = createSelector([getAutocompleteCommandsList], (commands) =>
  commands.filter(({ trigger }) => !HIDDEN_COMMANDS.has(trigger)),
);

/** The dialog that the answer to the last command or press has announced, once it is here. */
export function getExpectedDialog(state: StoreState): InteractiveDialogRecord | undefined {
  const { dialog, dialogTriggerId } = state.entities.integrations;
  const isExpected = dialog !== "" && dialogTriggerId !== "" && dialog.trigger_id === dialogTriggerId;
  return isExpected ? dialog : undefined;
}

/** Conversations belong to no team. */
export const getCommandPlace = (state: StoreState, channelId: string): CommandPlace => ({
  channel_id: channelId,
  team_id: getAllChannels(state)[channelId]?.team_id || getCurrentTeamId(state),
});

const NO_CHOICES: Readonly<Record<string, ChoiceOption>> = {};

/** What the user has chosen from a menu in a post. */
export function getSubmittedMenuAction(
  state: StoreState,
  postId: string,
  actionId: string,
): ChoiceOption | undefined {
  const choices = state.views.post.submittedMenuActions[postId] ?? NO_CHOICES;
  return Object.hasOwn(choices, actionId) ? choices[actionId] : undefined;
}
