import type { AsyncOperation } from "@/actions/conventions";
import { isRefusal } from "@/client/client_error";
import { spreadPause } from "@/platform/network/retry_pause";
import { getLiveConnection } from "@/selectors/general";

const LONGEST_PAUSE_MS = 60_000;
const PAUSES_MS = [0, 2000, 10_000, LONGEST_PAUSE_MS];

/**
 * Asks again when a request fails: what isn't learnt now is missing until the next connection. It gives up after a
 * while, or, where `isMissed` tells whether somebody waits for the answer, when nobody does.
 */
export function withRetries<Data>(
  action: AsyncOperation<Data>,
  isMissed?: () => boolean,
): AsyncOperation<Data> {
  return async (dispatch, getState) => {
    let result = await dispatch(action);
    const connection = getLiveConnection(getState());
    for (let tries = 0; tries < PAUSES_MS.length || isMissed; tries += 1) {
      if (!result.error || isRefusal(result.error)) {
        break;
      }
      const pauseMs = spreadPause(PAUSES_MS[tries] ?? LONGEST_PAUSE_MS);
      await new Promise((resolve) => setTimeout(resolve, pauseMs));
      if (!connection || getLiveConnection(getState()) !== connection || isMissed?.() === false) {
        break;
      }
      result = await dispatch(action);
    }
    return result;
  };
}
