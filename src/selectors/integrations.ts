import { createSelector } from "reselect";
import { getCurrentTeamId } from "@/selectors/common";
import type { StoreState } from "@/state/types/store";
import { compareDefault } from "@/utils/collation";

export const getIncomingHooks = (state: StoreState) => state.entities.integrations.incomingHooks;
export const getOutgoingHooks = (state: StoreState) => state.entities.integrations.outgoingHooks;
export const getCommands = (state: StoreState) => state.entities.integrations.commands;
export const getSystemCommands = (state: StoreState) => state.entities.integrations.systemCommands;
export const getOAuthApps = (state: StoreState) => state.entities.integrations.oauthApps;

export const getOutgoingHooksInCurrentTeam = createSelector(
  [getOutgoingHooks, getCurrentTeamId],
  (hooks, teamId) => Object.values(hooks).filter((hook) => hook.team_id === teamId),
);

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
