import type { UserRecord } from "@/model/types/users";
import type { ChatAccessRuleRecord, ContactSettingsRecord } from "@/model/types/vendor";
import { getCurrentUserId } from "@/selectors/common";
import type { StoreState } from "@/state/types/store";

/** People outside the organization, as the last search found them. */
export const getExternalContacts = (state: StoreState) => state.entities.contacts.outsideContacts;

export function getExternalContactUserArr(state: StoreState, id: string): UserRecord | undefined {
  return getExternalContacts(state).find((contact) => contact.id === id);
}

export function getContactSettings(state: StoreState): ContactSettingsRecord | undefined {
  return state.entities.contactSettings[getCurrentUserId(state)];
}

/** The rule for the conversation with an outside user. */
export function getChatAccessRule(state: StoreState, otherUserId: string): ChatAccessRuleRecord | undefined {
  return state.entities.chataccessrules[otherUserId];
}
