import { combineReducers } from "redux";
import { getKeyOfPreference } from "@/model/preference_key";
import type { PreferencesState } from "@/model/types/preferences";
import { PreferenceTypes } from "@/state/action_types/preferences";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { withItems, withOnlyItems, withoutKeys } from "@/state/reducers/records";

const NO_PREFERENCES: PreferencesState["myPreferences"] = {};

/** Undoing a deletion brings a gap for each preference that was not there. */
const skipGaps = <Item>(items: (Item | undefined)[] = []): Item[] => items.flatMap((item) => item ?? []);

const myPreferences = createReducer(NO_PREFERENCES, {
  [PreferenceTypes.RECEIVED_ALL_PREFERENCES]: (state, { data }) =>
    withOnlyItems(state, skipGaps(data), getKeyOfPreference),
  [PreferenceTypes.RECEIVED_PREFERENCES]: (state, { data }) =>
    withItems(state, skipGaps(data), getKeyOfPreference),
  [PreferenceTypes.DELETED_PREFERENCES]: (state, { data }) =>
    withoutKeys(state, skipGaps(data).map(getKeyOfPreference)),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_PREFERENCES,
});

export const preferencesReducer = combineReducers({ myPreferences });
