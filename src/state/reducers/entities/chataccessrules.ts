/*
 * Keeps one access rule per outside user, fed from two sides. Loaded rules replace a user's entry
 * as a whole, while live events change single fields of it through `changeRule`. What an event
 * told is therefore gone once a list with that user arrives.
 */
import type { ChatAccessRuleRecord } from "@/model/types/vendor";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { ContactTypes } from "@/state/action_types/contacts";
import { createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { readList, withPage } from "@/state/reducers/record_pages";
import { getOwn, withEntry, withItems } from "@/state/reducers/records";

type Rules = Record<string, ChatAccessRuleRecord>;

const getUserId = (rule: ChatAccessRuleRecord) => rule.outside_user_id ?? "";

/**
 * A save may be answered by a mere status instead of rules; `readList` then yields nothing to file
 * and the held rules stay.
 */
const receiveRules = (state: Rules, { data }: { data: ChatAccessRuleRecord[] | { status: string } }) =>
  withItems(state, readList(data), getUserId);

/**
 * Works for users without a rule too: the entry then consists of the told fields alone.
 */
function changeRule(state: Rules, userId: string, fields: ChatAccessRuleRecord): Rules {
  return withEntry(state, userId, { ...getOwn(state, userId), ...fields });
}

export const chataccessrulesReducer = createReducer<Rules>(NOTHING, {
  [ChatAccessRuleTypes.GET_CHAT_ACCESS_RULES_RECEIVED]: (state, { data }) => withPage(state, data, getUserId),
  [ContactTypes.RECEIVED_CHAT_ACCESS_RULES_LIST]: receiveRules,
  [ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULES_RECEIVED]: receiveRules,
  [ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_PRESENCE_RECEIVED]: (state, { data }) =>
    changeRule(state, data.outside_user_id, { presence: data.presence }),
  [ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_CHAT_RECEIVED]: (state, { data }) =>
    changeRule(state, data.outside_user_id, { rule: data.rule }),
  // `otherUser` is split off as the key, so that it doesn't end up among the rule's fields.
  [ChatAccessRuleTypes.OUTSIDE_MODE_CHANGE]: (state, { data: { otherUser, ...change } }) =>
    changeRule(state, otherUser, change),
});
