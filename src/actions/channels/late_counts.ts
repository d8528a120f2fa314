import type { AsyncOperation } from "@/actions/conventions";
import type { Operation } from "@/state/types/actions";

/** One list for each load of channels that is under way. */
const openLists = new Set<Operation[]>();

/** Counts a post that the server has just announced. */
export function countNow(count: Operation): Operation {
  return (dispatch) => {
    for (const counts of openLists) {
      counts.push(count);
    }
    dispatch(count);
  };
}

/** The counts that are loaded may be older than posts that came meanwhile, which then have to be counted anew. */
export function recountAfter<Data>(load: AsyncOperation<Data>): AsyncOperation<Data> {
  return async (dispatch) => {
    const counts: Operation[] = [];
    openLists.add(counts);
    const result = await dispatch(load);
    openLists.delete(counts);
    if (result.data) {
      for (const count of counts) {
        dispatch(count);
      }
    }
    return result;
  };
}
