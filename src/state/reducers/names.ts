import type { FileInfoRecord } from "@/model/types/files";
import { withFields } from "@/state/reducers/records";
import { toName, toVisibleText } from "@/utils/visible_text";

/*
 * Some servers let people call themselves, their channels, their teams and their files anything. The state holds the
 * names as they can be shown.
 */

const USER_NAMES = ["username", "first_name", "last_name", "nickname", "position", "email"] as const;

type NamedUser = Record<(typeof USER_NAMES)[number], string>;

export function withUserNames<User extends NamedUser>(user: User): User {
  const changes = USER_NAMES.flatMap((field) => {
    const name = toName(user[field]);
    return name === user[field] ? [] : [[field, name]];
  });
  return changes.length > 0 ? { ...user, ...Object.fromEntries(changes) } : user;
}

/** A name of which there is nothing to see gives way to the one in the address. */
export function withDisplayName<Place extends { name: string; display_name: string }>(place: Place): Place {
  const name = place.display_name && (toName(place.display_name) || toName(place.name));
  return name === place.display_name ? place : { ...place, display_name: name };
}

/** The extension is part of the name, and the server sends it once more. */
export const withFileName = (file: FileInfoRecord): FileInfoRecord =>
  withFields(file, { name: toVisibleText(file.name), extension: toVisibleText(file.extension) });
