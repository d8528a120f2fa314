/*
 * Decides from the server configuration whether a profile field is managed by LDAP or SAML and so
 * can't be edited here. A lookup by field and service gives the name of the setting, whose value
 * then decides.
 */
import { isMinimumServerVersion } from "@/model/server_version";
import type { UserRecord } from "@/model/types/users";
import { getConfig, getServerVersion } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";

const SETTINGS = {
  firstName: { ldap: "LdapFirstNameAttributeSet", saml: "SamlFirstNameAttributeSet" },
  lastName: { ldap: "LdapLastNameAttributeSet", saml: "SamlLastNameAttributeSet" },
  nickname: { ldap: "LdapNicknameAttributeSet", saml: "SamlNicknameAttributeSet" },
  position: { ldap: "LdapPositionAttributeSet", saml: "SamlPositionAttributeSet" },
} as const;

type LockableField = keyof typeof SETTINGS;

/** Whether the service through which the user signs in has the say over a field of their profile. */
export function isFieldLocked(
  state: StoreState,
  { auth_service: service }: UserRecord,
  field: LockableField,
): boolean {
  // Other ways of signing in lock nothing. The check also narrows the service to the two keys that
  // the table has.
  if (service !== "ldap" && service !== "saml") {
    return false;
  }
  const config = getConfig(state);
  const knowsPosition = isMinimumServerVersion(getServerVersion(state), 5, 12);
  // Servers before 5.12 have one setting for the position, shared by both services: on 5.11.0 it
  // is PositionAttribute, on 5.12.0 LdapPositionAttributeSet or its SAML twin.
  const setting = field === "position" && !knowsPosition ? "PositionAttribute" : SETTINGS[field][service];
  // Configuration values are text, and an absent setting counts as not locked.
  return config[setting] === "true";
}
