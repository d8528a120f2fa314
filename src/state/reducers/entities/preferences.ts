import { combineReducers } from "redux";
import { getPreferenceKey } from "@/model/preference_key";
import type { PreferenceRecord, PreferencesState } from "@/model/types/preferences";
import { PreferenceTypes } from "@/state/action_types/preferences";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { withItems, withOnlyItems, withoutKeys } from "@/state/reducers/records";

const NO_PREFERENCES: PreferencesState["myPreferences"] = {};

const getKey = ({ category, name }: Pick<PreferenceRecord, "category" | "name">) =>
  getPreferenceKey(category, name);

/** Undoing a deletion brings a gap for each preference that was not there. */
const skipGaps = <Item>(items: (Item | undefined)[] = []): Item[] => items.flatMap((item) => item ?? []);

const myPreferences = createReducer(NO_PREFERENCES, {
  [PreferenceTypes.RECEIVED_ALL_PREFERENCES]: (state, { data }) =>
    withOnlyItems(state, skipGaps(data), getKey),
  [PreferenceTypes.RECEIVED_PREFERENCES]: (state, { data }) => withItems(state, skipGaps(data), getKey),
  [PreferenceTypes.DELETED_PREFERENCES]: (state, { data }) => withoutKeys(state, skipGaps(data).map(getKey)),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_PREFERENCES,
});

export const preferencesReducer = combineReducers({ myPreferences });
