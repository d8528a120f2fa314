import type { AsyncOperation } from "@/actions/conventions";
import { isRefusal } from "@/client/client_error";
import { getLiveConnection } from "@/selectors/general";

const PAUSES_MS = [0, 2000, 10_000, 60_000];

/** Asks again when a request fails: what isn't learnt now is missing until the next connection. */
export function withRetries<Data>(action: AsyncOperation<Data>): AsyncOperation<Data> {
  return async (dispatch, getState) => {
    let result = await dispatch(action);
    const connection = getLiveConnection(getState());
    for (const pause of PAUSES_MS) {
      if (!result.error || isRefusal(result.error)) {
        break;
      }
      await new Promise((resolve) => setTimeout(resolve, pause));
      if (!connection || getLiveConnection(getState()) !== connection) {
        break;
      }
      result = await dispatch(action);
    }
    return result;
  };
}
