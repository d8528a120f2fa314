import { type AsyncOperation, callServer, type RefusalHandler } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { getKeyOfPreference } from "@/model/preference_key";
import type { ReportedError } from "@/model/types/errors";
import type { PreferenceRecord } from "@/model/types/preferences";
import * as selectors from "@/selectors/preferences";
import { PreferenceTypes } from "@/state/action_types/preferences";
import type { StoreState } from "@/state/types/store";

const { RECEIVED_PREFERENCES, DELETED_PREFERENCES } = PreferenceTypes;

/** The changes that the server may not have heard of yet. */
const getUnsentKeys = ({ offline }: StoreState): string[] =>
  offline.outbox.flatMap((record) =>
    record.type === RECEIVED_PREFERENCES || record.type === DELETED_PREFERENCES
      ? (record.data ?? []).flatMap((preference) => (preference ? getKeyOfPreference(preference) : []))
      : [],
  );

/** What has changed here since the question is newer than the answer. */
export const getMyPreferences = () =>
  callServer({
    call: async (_dispatch, getState) => {
      const asked = getState();
      const preferences = await Vadivi4.getMyPreferences();
      const before = selectors.getMyPreferences(asked);
      const held = selectors.getMyPreferences(getState());
      const unsent = new Set(getUnsentKeys(asked));
      const isNewer = (key: string) => unsent.has(key) || held[key] !== before[key];
      return [
        ...preferences.filter((preference) => !isNewer(getKeyOfPreference(preference))),
        ...Object.values(held).filter((preference) => isNewer(getKeyOfPreference(preference))),
      ];
    },
    family: "MY_PREFERENCES",
    records: (data) => [{ type: PreferenceTypes.RECEIVED_ALL_PREFERENCES, data }],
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
    const held = selectors.getMyPreferences(getState());
    dispatch({
      type: DELETED_PREFERENCES,
      data: preferences,
      meta: {
        offline: {
          effect: () => Vadivi4.deletePreferences(userId, preferences),
          commit: { type: DELETED_PREFERENCES },
          rollback(_success: boolean, error: ReportedError) {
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
