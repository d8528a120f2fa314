/*
 * Records when each user last typed, filed by place and then by user. A stop notice carries a time
 * as well, and ends only typing that is no later than it.
 */
import { WebsocketEvents } from "@/model/constants/websocket";
import type { TypingState } from "@/model/types/emojis";
import { createLastingReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withEntry, withoutKey } from "@/state/reducers/records";

export const typingReducer = createLastingReducer<TypingState>(NOTHING, {
  [WebsocketEvents.TYPING]: (state, { data: { id, userId, now } }) =>
    id && userId ? withEntry(state, id, withEntry(state[id] ?? {}, userId, now)) : state,

  // Each notice ends itself after a while, unless the user has typed again since.
  [WebsocketEvents.STOP_TYPING]: (state, { data: { id, userId, now } }) => {
    const users = state[id];
    const typedAt = users?.[userId];
    // Equal times do end the notice: 2500 is ended by a stop at 2500, but not by one at 1000.
    if (!users || typedAt === undefined || typedAt > now) {
      return state;
    }
    const others = withoutKey(users, userId);
    // The place goes with its last user, so no empty records are left behind.
    return Object.keys(others).length > 0 ? withEntry(state, id, others) : withoutKey(state, id);
  },
});
