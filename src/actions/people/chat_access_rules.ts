import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { bindClientFunc } from "@/actions/conventions";
import { savePreferences } from "@/actions/session/preferences";
import type { ChatAccessChoice } from "@/client/routes/vendor";
import { Vadivi4 } from "@/client/vadivi4";
import { Preferences } from "@/model/constants/preferences";
import type { ReportedError } from "@/model/types/errors";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { ContactTypes } from "@/state/action_types/contacts";
import type { Operation } from "@/state/types/actions";

/** The server answers with a mere status: the changed rule is there after `getChatAccessRulesByIds`. */
export const saveOutsideRulePreference = bindClientFunc(Vadivi4.updateChatAccessRule, {
  family: "UPDATE_CHAT_ACCESS_RULES",
  received: ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULES_RECEIVED,
});

export const updateChatAccessRulePresence = bindClientFunc(Vadivi4.updateChatAccessRulePresence, {
  family: "UPDATE_CHAT_ACCESS_RULE_PRESENCE",
  received: ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_PRESENCE_RECEIVED,
});

export const getChatAccessRulesByIds = bindClientFunc(Vadivi4.getChatAccessRulesByIds, {
  family: "CHAT_ACCESS_RULES",
  received: ContactTypes.RECEIVED_CHAT_ACCESS_RULES_LIST,
});

/**
 * Decides on the chats of somebody outside, and shows or hides the conversation with them to suit. A rule that the server
 * doesn't take goes to `onRefusal`.
 */
export function createChatAccessRule(
  choice: ChatAccessChoice,
  onRefusal: (error: ReportedError | undefined) => void,
): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const { data, error } = await dispatch(saveOutsideRulePreference(choice));
    if (data?.status !== "OK") {
      onRefusal(error);
      return;
    }
    const { rule, otherUserId } = choice;
    const isWelcome = rule === "once" || rule === "never";
    const user_id = getCurrentUserId(getState());
    const category = Preferences.CATEGORY_OUTSIDE_CHANNEL_SHOW;
    void dispatch(
      savePreferences(user_id, [{ user_id, category, name: otherUserId, value: String(isWelcome) }]),
    );
    void dispatch(getChatAccessRulesByIds([otherUserId]));
    if (!isWelcome) {
      await dispatch(fetchMyChannelsAndMembers(getCurrentTeamId(getState())));
    }
  };
}
