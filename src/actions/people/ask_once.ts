import type { AsyncOperation } from "@/actions/conventions";
import type { ActionResult } from "@/state/types/actions";

export const join = <Reply>(answers: Iterable<ActionResult<Reply[]>>): ActionResult<Reply[]> =>
  [...answers].find(({ error }) => error) ?? { data: [...answers].flatMap(({ data = [] }) => data) };

/** Nobody is asked about again while the answer is on its way; whoever wants to know waits for it, too. */
export function askOnce<Reply>(ask: (names: string[]) => AsyncOperation<Reply[]>) {
  const underWay = new Map<string, Promise<ActionResult<Reply[]>>>();
  return (names: readonly string[]): AsyncOperation<Reply[]> =>
    async (dispatch, getState) => {
      // A question from before the line was cut may never be answered.
      const { lastConnectAt } = getState().websocket;
      const keyOf = (name: string) => `${lastConnectAt} ${name}`;
      const unasked = [...new Set(names)].filter((name) => !underWay.has(keyOf(name)));
      if (unasked.length > 0) {
        const answer = dispatch(ask(unasked));
        for (const key of unasked.map(keyOf)) {
          underWay.set(key, answer);
          void answer.then(() => underWay.delete(key));
        }
      }
      return join(await Promise.all(new Set(names.flatMap((name) => underWay.get(keyOf(name)) ?? []))));
    };
}
