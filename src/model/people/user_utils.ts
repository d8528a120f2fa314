import { General } from "@/model/constants/general";
import type { UserRecord } from "@/model/types/users";
import { compareDefault } from "@/utils/collation";

type Localize = (id: string, defaultText: string) => string;

let localize: Localize | undefined;

export function setLocalizeFunction(translate: Localize): void {
  localize = translate;
}

export function localizeMessage(id: string, defaultText: string): string {
  return localize ? localize(id, defaultText) : defaultText;
}

type NamedPerson = Partial<Pick<UserRecord, "first_name" | "last_name" | "username">>;

export function getFullName(user: NamedPerson): string {
  return [user.first_name, user.last_name].filter(Boolean).join(" ");
}

/** What a mention of somebody consists of. It has no blanks, at which it would end. */
export const getMentionName = ({ first_name = "", last_name = "", username = "" }: NamedPerson): string =>
  (first_name + last_name).replace(/\s/g, "") || username;

/** The name is the same whatever the setting for teammates' names says, so screens don't read that. */
export function displayUsername(
  user: NamedPerson | null | undefined,
  _teammateNameDisplay?: string,
  useFallback = true,
): string {
  if (!user) {
    return useFallback ? localizeMessage("channel_loader.someone", "Someone") : "";
  }
  const fullName = getFullName(user);
  return fullName.trim() ? fullName : (user.username ?? "");
}

export function rolesIncludePermission(roles: string, role: string): boolean {
  return roles.split(" ").includes(role);
}

export const isSystemAdmin = (roles: string) => rolesIncludePermission(roles, General.SYSTEM_ADMIN_ROLE);

export const isTeamAdmin = (roles: string) => rolesIncludePermission(roles, General.TEAM_ADMIN_ROLE);

export const isAdmin = (roles: string) => isSystemAdmin(roles) || isTeamAdmin(roles);

export const isChannelAdmin = (roles: string) => rolesIncludePermission(roles, General.CHANNEL_ADMIN_ROLE);

/** Where a search may begin: "a.b" split at "." gives "a.b", ".b" and "b". */
export function getSuggestionsSplitBy(term: string, splitText: string): string[] {
  const parts = term.split(splitText);
  return parts.flatMap((_, index) => {
    const suffix = parts.slice(index).join(splitText);
    return index === 0 || splitText === " " ? [suffix] : [splitText + suffix, suffix];
  });
}

export function getSuggestionsSplitByMultiple(term: string, splitTexts: readonly string[]): string[] {
  return [...new Set(splitTexts.flatMap((splitText) => getSuggestionsSplitBy(term, splitText)))];
}

function getSearchableTexts(user: UserRecord): string[] {
  const { username = "", first_name = "", last_name = "", nickname = "", email = "" } = user;
  return [
    ...getSuggestionsSplitByMultiple(username.toLowerCase(), General.AUTOCOMPLETE_SPLIT_CHARACTERS),
    ...[first_name, last_name, `${first_name} ${last_name}`, nickname, email, email.split("@")[1] ?? ""].map(
      (text) => text.toLowerCase(),
    ),
  ];
}

export function filterProfilesMatchingTerm(
  users: readonly (UserRecord | null | undefined)[],
  term: string,
): UserRecord[] {
  const wanted = term.toLowerCase().replace(/^@/, "");
  return users.filter(
    (user): user is UserRecord =>
      !!user && getSearchableTexts(user).some((text) => text !== "" && text.startsWith(wanted)),
  );
}

export function sortByUsername(a: UserRecord, b: UserRecord): number {
  return compareDefault(a.username, b.username);
}

/** Puts each name together once. Of five thousand people, every one is compared a dozen times. */
export function orderByDisplayName(users: readonly UserRecord[]): UserRecord[] {
  return users
    .map((user) => ({ user, name: displayUsername(user) }))
    .sort((a, b) => compareDefault(a.name, b.name))
    .map(({ user }) => user);
}

/** Only the form: whether the address exists is for the server to find out. */
export function isEmail(text: string): boolean {
  return /^[^\s@]+@[^\s@]+$/.test(text);
}
