import type { ContactSettingsRecord } from "@/model/types/vendor";
import { ContactTypes } from "@/state/action_types/contacts";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { withEntry } from "@/state/reducers/records";

const NO_SETTINGS: Record<string, ContactSettingsRecord> = {};

export const contactSettingsReducer = createReducer(NO_SETTINGS, {
  [ContactTypes.RECEIVED_CONTACT_SETTINGS]: (state, { data }) => withEntry(state, data.user_id, data),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_SETTINGS,
});
