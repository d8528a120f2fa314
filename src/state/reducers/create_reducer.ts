import type { Reducer } from "redux";
import type { ActionRecord, ActionType } from "@/state/types/actions";

export type StateReducer<State> = Reducer<State, ActionRecord>;

/** What to do with each type of record; any other type leaves the state as it is. */
export type Handlers<State> = {
  readonly [Type in ActionType]?: (state: State, action: ActionRecord<Type>) => State;
};

/**
 * Screens redraw when a value is no longer the very same one. A handler therefore gives back the state that it
 * was given when nothing has changed.
 */
export function createReducer<State>(initial: State, handlers: Handlers<State>): StateReducer<State> {
  // The table's type pairs each handler with its record, which a look-up at run time can't show.
  const handlerByType = new Map(Object.entries(handlers)) as Map<
    string,
    (state: State, action: ActionRecord) => State
  >;
  return (state = initial, action) => handlerByType.get(action.type)?.(state, action) ?? state;
}
