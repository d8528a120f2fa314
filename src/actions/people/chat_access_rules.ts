import { bindClientFunc } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { ContactTypes } from "@/state/action_types/contacts";

/** The server answers with a mere status: the changed rule is there after `getChatAccessRulesByIds`. */
export const saveOutsideRulePreference = bindClientFunc({
  clientFunc: Vadivi4.updateChatAccessRule,
  family: "UPDATE_CHAT_ACCESS_RULES",
  received: ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULES_RECEIVED,
});

export const updateChatAccessRulePresence = bindClientFunc({
  clientFunc: Vadivi4.updateChatAccessRulePresence,
  family: "UPDATE_CHAT_ACCESS_RULE_PRESENCE",
  received: ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_PRESENCE_RECEIVED,
});

export const updateChatAccessRuleChat = bindClientFunc({
  clientFunc: Vadivi4.updateChatAccessRuleChat,
  family: "UPDATE_CHAT_ACCESS_RULE_CHAT",
  received: ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_CHAT_RECEIVED,
});

export const getChatAccessRulesByIds = bindClientFunc({
  clientFunc: Vadivi4.getChatAccessRulesByIds,
  family: "CHAT_ACCESS_RULES",
  received: ContactTypes.RECEIVED_CHAT_ACCESS_RULES_LIST,
});

export const getChatAccessRules = bindClientFunc({
  clientFunc: Vadivi4.getChatAccessRules,
  family: "GET_CHAT_ACCESS_RULES",
  received: ChatAccessRuleTypes.GET_CHAT_ACCESS_RULES_RECEIVED,
});

export const getChatAccessRulesMembers = bindClientFunc({
  clientFunc: Vadivi4.getChatAccessRulesMembers,
  family: "GET_CHAT_ACCESS_RULES_MEMBERS",
  received: ChatAccessRuleTypes.GET_CHAT_ACCESS_RULES_MEMBERS_RECEIVED,
});
