import { userTyping as tellServer } from "@/actions/live/websocket";
import { getConnection } from "@/selectors/device";
import type { Operation } from "@/state/types/actions";

/** Lets the others know that the user is writing. */
export function userTyping(channelId: string, rootId: string): Operation {
  return (dispatch, getState) => {
    if (getConnection(getState())) {
      dispatch(tellServer(channelId, rootId));
    }
  };
}
