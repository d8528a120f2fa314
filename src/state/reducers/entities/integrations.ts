import { createReducer } from "@/state/reducers/create_reducer";
import type { IntegrationsState } from "@/state/types/integrations";

const initialState: IntegrationsState = {
  incomingHooks: {},
  outgoingHooks: {},
  commands: {},
  systemCommands: {},
  oauthApps: {},
  dialogTriggerId: "",
  dialog: "",
};

export const integrationsReducer = createReducer(initialState, {});
