type Handler = (...values: never) => void;

const handlersByEvent = new Map<string, Set<Handler>>();

/** Events that cross the app without a way through the state. */
export const AppEventEmitter = {
  on<Values extends unknown[]>(event: string, handler: (...values: Values) => void): void {
    const handlers = handlersByEvent.get(event) ?? new Set();
    handlersByEvent.set(event, handlers.add(handler));
  },

  off<Values extends unknown[]>(event: string, handler: (...values: Values) => void): void {
    handlersByEvent.get(event)?.delete(handler);
  },

  emit(event: string, ...values: unknown[]): void {
    for (const handler of [...(handlersByEvent.get(event) ?? [])]) {
      // What an event carries is agreed between those who emit it and those who listen.
      handler(...(values as never));
    }
  },
};
