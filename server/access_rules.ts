/*
 * Works out, from the choices two people have made about each other, one numeric mode per person,
 * and decides from it who may chat. A rule belongs to one direction, stored under the person who
 * chose and then the other, so findMode reads both directions. changeRule writes one of them but
 * announces a mode to both people, because one choice alters what either may do. An ignore that
 * has run out is noticed on reading; the stored rule stays as it was.
 */
import type { ChannelRecord } from "@/model/types/channels";
import type { ChatAccessRuleRecord } from "@/model/types/vendor";
import type { ChatServer } from "./chat_server";
import type { Store } from "./store";

/** How a person treats the chats of somebody from outside; "" until they have chosen. */
export type AccessChoice = "" | "once" | "never" | "ignore" | "block";

export interface AccessRule {
  id: string;
  choice: AccessChoice;
  sharesPresence: boolean;
  /** An "ignore" may end by itself. */
  ignoredFrom: number;
  /**
   * Zero means an ignore without end; ignoredFrom and ignoredUnit then play no part in the mode.
   */
  ignoredFor: number;
  ignoredUnit: "hours" | "days";
}

const MODES = {
  undecided: 10,
  acceptedOnce: 11,
  accepted: 12,
  blockedByMe: 13,
  ignoredByMe: 14,
  ignoredByThem: 23,
  blockedByThem: 24,
  blockedByBoth: 99,
} as const;

const UNIT_MS = { hours: 60 * 60 * 1000, days: 24 * 60 * 60 * 1000 };

export function createRule(
  store: Store,
  userId: string,
  outsideUserId: string,
  choice: AccessChoice,
): AccessRule {
  const rule: AccessRule = {
    id: store.newId(),
    choice,
    sharesPresence: choice !== "" && !isClosed(choice),
    ignoredFrom: 0,
    ignoredFor: 0,
    ignoredUnit: "hours",
  };
  store.accessRules.set(userId, outsideUserId, rule);
  return rule;
}

export function isClosed(choice: AccessChoice): boolean {
  return choice === "block" || choice === "ignore";
}

function currentChoice(rule: AccessRule | undefined): AccessChoice {
  if (rule?.choice === "ignore" && rule.ignoredFor > 0) {
    // With ignoredFor 2 and "hours" the end lies 7,200,000 ms after ignoredFrom. From that
    // millisecond on the person counts as undecided again.
    const end = rule.ignoredFrom + rule.ignoredFor * UNIT_MS[rule.ignoredUnit];
    return Date.now() < end ? "ignore" : "";
  }
  return rule?.choice ?? "";
}

/** What the two choices together mean for the first person. */
function findMode(store: Store, userId: string, otherId: string): number {
  const mine = currentChoice(store.accessRules.get(userId, otherId));
  const theirs = currentChoice(store.accessRules.get(otherId, userId));
  // Must come before the one-sided tests, which would otherwise report a mutual closure as the
  // work of one person.
  if (isClosed(mine) && isClosed(theirs)) {
    return MODES.blockedByBoth;
  }
  if (isClosed(mine)) {
    return mine === "block" ? MODES.blockedByMe : MODES.ignoredByMe;
  }
  if (isClosed(theirs)) {
    return theirs === "block" ? MODES.blockedByThem : MODES.ignoredByThem;
  }
  if (mine === "") {
    return MODES.undecided;
  }
  // Only "once" and "never" get this far, so "never" is the choice that means accepted.
  return mine === "once" ? MODES.acceptedOnce : MODES.accepted;
}

export function describeRule(store: Store, userId: string, otherId: string): ChatAccessRuleRecord[] {
  const rule = store.accessRules.get(userId, otherId);
  if (!rule) {
    return [];
  }
  const record = {
    id: rule.id,
    outside_user_id: otherId,
    rule: rule.choice,
    presence: rule.sharesPresence ? 1 : 0,
    mode: findMode(store, userId, otherId),
    temp_start: rule.ignoredFrom,
    temp_type: rule.ignoredUnit,
    temp_quantity: rule.ignoredFor,
  };
  return [record];
}

export function changeRule(
  server: ChatServer,
  userId: string,
  otherId: string,
  changes: Partial<AccessRule>,
): void {
  const { store, events } = server;
  // A first change needs a rule to merge into; the new one supplies the id and the defaults for
  // whatever the changes leave out.
  const rule = store.accessRules.get(userId, otherId) ?? createRule(store, userId, otherId, "");
  store.accessRules.set(userId, otherId, { ...rule, ...changes });
  events.outsideModeChanged(userId, otherId, findMode(store, userId, otherId));
  events.outsideModeChanged(otherId, userId, findMode(store, otherId, userId));
}

export function partnerId({ name }: ChannelRecord, userId: string): string {
  // For "a__b" and "a" this finds "b". In "a__a" no part differs, so the person is their own
  // partner.
  return name.split("__").find((id) => id !== userId) ?? userId;
}

export function mayChatOutside(store: Store, userId: string, channel: ChannelRecord): boolean {
  const mode = findMode(store, userId, partnerId(channel, userId));
  return mode === MODES.undecided || mode === MODES.acceptedOnce || mode === MODES.accepted;
}
