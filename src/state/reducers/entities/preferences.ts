/*
 * Keeps the user's preferences by the key that getKeyOfPreference makes of each. Full lists,
 * partial lists and deletions all pass through skipGaps first, so missing data counts as an empty
 * list.
 */
import { combineReducers } from "redux";
import { getKeyOfPreference } from "@/model/preference_key";
import type { PreferencesState } from "@/model/types/preferences";
import { PreferenceTypes } from "@/state/action_types/preferences";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withItems, withOnlyItems, withoutKeys } from "@/state/reducers/records";

/** Undoing a deletion brings a gap for each preference that was not there. */
const skipGaps = <Item>(items: (Item | undefined)[] = []): Item[] => items.flatMap((item) => item ?? []);

const myPreferences = createReducer<PreferencesState["myPreferences"]>(NOTHING, {
  [PreferenceTypes.RECEIVED_ALL_PREFERENCES]: (state, { data }) =>
    withOnlyItems(state, skipGaps(data), getKeyOfPreference),
  [PreferenceTypes.RECEIVED_PREFERENCES]: (state, { data }) =>
    withItems(state, skipGaps(data), getKeyOfPreference),
  // Uses the same key function as storing does; with another one the entries would not be found.
  [PreferenceTypes.DELETED_PREFERENCES]: (state, { data }) =>
    withoutKeys(state, skipGaps(data).map(getKeyOfPreference)),
});

/**
 * Hands back the same object as long as myPreferences is unchanged.
 */
export const preferencesReducer = combineReducers({ myPreferences });
