/*
 * Files contact settings under the id of their user; a new answer replaces that user's settings as
 * a whole, without merging single fields.
 */
import type { ContactSettingsRecord } from "@/model/types/vendor";
import { ContactTypes } from "@/state/action_types/contacts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withEntry } from "@/state/reducers/records";

export const contactSettingsReducer = createReducer<Record<string, ContactSettingsRecord>>(NOTHING, {
  [ContactTypes.RECEIVED_CONTACT_SETTINGS]: (state, { data }) => withEntry(state, data.user_id, data),
});
