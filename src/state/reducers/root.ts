import { General } from "@/model/constants/general";
import { enableBatching } from "@/state/batch_actions";
import { initialState } from "@/state/initial_state";
import { membersReducer } from "@/state/reducers/members";
import type { RootState } from "@/state/types/store";

/** Reduces all but the queue of unsent changes, which outlives a reset. */
export const rootReducer = enableBatching<RootState>((state = initialState, action) =>
  membersReducer(action.type === General.OFFLINE_STORE_RESET ? initialState : state, action),
);
