// Rules that no screen needs yet.

import { General } from "@/model/constants/general";
import { rolesIncludePermission } from "@/model/people/user_utils";
import type { UserRecord } from "@/model/types/users";
import type { CallHistoryRecord, CallRecordingRecord } from "@/model/types/vendor";

export const hasUserAccessTokenRole = (roles: string) =>
  rolesIncludePermission(roles, General.SYSTEM_USER_ACCESS_TOKEN_ROLE);

export const hasPostAllRole = (roles: string) => rolesIncludePermission(roles, General.SYSTEM_POST_ALL_ROLE);

export const hasPostAllPublicRole = (roles: string) =>
  rolesIncludePermission(roles, General.SYSTEM_POST_ALL_PUBLIC_ROLE);

export function profileListToMap(profiles: readonly UserRecord[]): Record<string, UserRecord> {
  return Object.fromEntries(profiles.map((profile) => [profile.id, profile]));
}

/** Changes the list that it is given. */
export function removeUserFromList(userId: string, users: UserRecord[]): UserRecord[] {
  const index = users.map((user) => user.id).lastIndexOf(userId);
  if (index !== -1) {
    users.splice(index, 1);
  }
  return users;
}

type Call = CallHistoryRecord & Partial<CallRecordingRecord>;

/** Reads 06/30/2030 and 2030-06-30 as midnight here, moved by some days. */
function localMidnight(date: string, daysLater = 0): number {
  const [first = 0, second = 0, third = 0] = date.split(/\D+/).map(Number);
  const [year, month, day] = first > 31 ? [first, second, third] : [third, first, second];
  return new Date(year, month - 1, day + daysLater).getTime();
}

/** Whether a new call would be among the results of the server's query for a list of calls. */
export function matchesCallFilter(call: Call, encodedQuery: string | undefined): boolean {
  if (encodedQuery === undefined) {
    return false;
  }
  // People look for numbers such as "+49 30", whose sign would be read as a space.
  const query = new URLSearchParams(decodeURIComponent(encodedQuery).replaceAll("+", "%2B"));
  const asked = (key: string) => query.get(key) ?? "";
  const text = asked("search").toLowerCase();
  const texts = [call.callee_id_number, call.caller_id_number, call.caller_id_name];
  return (
    (!asked("direction") || call.direction === asked("direction")) &&
    (!asked("device_user") || call.device_user_id === asked("device_user")) &&
    (!asked("start_date") || call.datetime >= localMidnight(asked("start_date"))) &&
    (!asked("end_date") || call.datetime < localMidnight(asked("end_date"), 1)) &&
    texts.some((part) => (part ?? "").toLowerCase().includes(text))
  );
}
