/*
 * Returns a thunk that stores an offline status for the current user, whose id is read when the
 * thunk runs, not when it is created.
 */
import { General } from "@/model/constants/general";
import { getCurrentUserId } from "@/selectors/common";
import { UserTypes } from "@/state/action_types/users";
import type { Operation } from "@/state/types/actions";

/** Only here, until the server tells otherwise. */
export function setCurrentUserStatusOffline(): Operation {
  return (dispatch, getState) => {
    const user_id = getCurrentUserId(getState());
    dispatch({ type: UserTypes.RECEIVED_STATUS, data: { user_id, status: General.OFFLINE } });
  };
}
