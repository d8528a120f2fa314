/*
 * Loads the user's preferences and changes them ahead of the server. A save or a deletion
 * dispatches one record that carries, under meta.offline, the request, the action for success and
 * the rollback for a refusal. Both operations resolve without waiting for the server, so a caller
 * learns of a refusal through onRefused and not from the result.
 */
import { type AsyncOperation, bindClientFunc, type RefusalHandler } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { getKeyOfPreference } from "@/model/preference_key";
import type { ReportedError } from "@/model/types/errors";
import type { PreferenceRecord } from "@/model/types/preferences";
import * as selectors from "@/selectors/preferences";
import { PreferenceTypes } from "@/state/action_types/preferences";

const { RECEIVED_PREFERENCES, DELETED_PREFERENCES } = PreferenceTypes;

export const getMyPreferences = bindClientFunc(Vadivi4.getMyPreferences, {
  family: "MY_PREFERENCES",
  received: PreferenceTypes.RECEIVED_ALL_PREFERENCES,
});

/** Holds at once, until the server refuses for good. */
export function savePreferences(
  userId: string,
  preferences: PreferenceRecord[],
  onRefused?: RefusalHandler,
): AsyncOperation {
  return async (dispatch) => {
    dispatch({
      type: RECEIVED_PREFERENCES,
      data: preferences,
      meta: {
        offline: {
          effect: () => Vadivi4.savePreferences(userId, preferences),
          commit: { type: RECEIVED_PREFERENCES },
          rollback(_success: boolean, error: ReportedError) {
            // A save keeps no copy of the earlier values: the refused ones are taken out, and the
            // load then brings back what the server holds.
            dispatch({ type: DELETED_PREFERENCES, data: preferences });
            // What they held before is still there.
            dispatch(getMyPreferences());
            onRefused?.(error);
          },
        },
      },
    });
    return { data: true };
  };
}

/** Holds at once, until the server refuses for good. */
export function deletePreferences(
  userId: string,
  preferences: Omit<PreferenceRecord, "value">[],
  onRefused?: RefusalHandler,
): AsyncOperation {
  return async (dispatch, getState) => {
    // Must be read before the dispatch below, which takes these values out of the store; the
    // rollback has no other source for them.
    const held = selectors.getMyPreferences(getState());
    dispatch({
      type: DELETED_PREFERENCES,
      data: preferences,
      meta: {
        offline: {
          effect: () => Vadivi4.deletePreferences(userId, preferences),
          commit: { type: DELETED_PREFERENCES },
          rollback(_success: boolean, error: ReportedError) {
            // A preference that had no value yields an empty list and drops out: if two were to be
            // deleted and one was held, one record comes back.
            const data = preferences.flatMap((preference) => held[getKeyOfPreference(preference)] ?? []);
            dispatch({ type: RECEIVED_PREFERENCES, data });
            onRefused?.(error);
          },
        },
      },
    });
    return { data: true };
  };
}
