import type { AsyncOperation } from "@/actions/conventions";
import { isRefusal } from "@/client/client_error";
import { getLiveConnection } from "@/selectors/general";

const PAUSES_MS = [0, 2000, 10_000, 60_000];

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
      await new Promise((resolve) => setTimeout(resolve, PAUSES_MS[tries] ?? PAUSES_MS.at(-1)));
      if (!connection || getLiveConnection(getState()) !== connection || isMissed?.() === false) {
        break;
      }
      result = await dispatch(action);
    }
    return result;
  };
}
