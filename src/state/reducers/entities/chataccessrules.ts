import { createReducer } from "@/state/reducers/create_reducer";
import type { ChatAccessRuleRecord } from "@/state/types/vendor";

const initialState: Record<string, ChatAccessRuleRecord> = {};

export const chataccessrulesReducer = createReducer(initialState, {});
