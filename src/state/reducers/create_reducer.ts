import { UserTypes } from "@/state/action_types/users";
import type { ActionRecord, ActionType } from "@/state/types/actions";

/** What a record holds before anything is known. */
export const NOTHING = {};

/** A slice that depends on others is handed what it needs of them as its context. */
export type StateReducer<State, Context extends unknown[] = []> = (
  state: State | undefined,
  action: ActionRecord,
  ...context: Context
) => State;

/** What to do with each type of record; any other type leaves the state as it is. */
export type Handlers<State, Context extends unknown[] = []> = {
  readonly [Type in ActionType]?: (state: State, action: ActionRecord<Type>, ...context: Context) => State;
};

/**
 * For what lasts over a logout, until the state as a whole is emptied.
 *
 * Screens redraw when a value is no longer the very same one. A handler therefore gives back the state that it
 * was given when nothing has changed.
 */
export function createLastingReducer<State, Context extends unknown[] = []>(
  initial: State,
  handlers: Handlers<State, Context>,
): StateReducer<State, Context> {
  // The table's type pairs each handler with its record, which a look-up at run time can't show.
  const handlerByType = new Map(Object.entries(handlers)) as Map<
    string,
    (state: State, action: ActionRecord, ...context: Context) => State
  >;
  return (state = initial, action, ...context) => {
    const handler = handlerByType.get(action.type);
    return handler ? handler(state, action, ...context) : state;
  };
}

/** For what belongs to a session: a logout takes it back to its first value. */
export function createReducer<State, Context extends unknown[] = []>(
  initial: State,
  handlers: Handlers<State, Context>,
): StateReducer<State, Context> {
  return createLastingReducer(initial, { [UserTypes.LOGOUT_SUCCESS]: () => initial, ...handlers });
}
