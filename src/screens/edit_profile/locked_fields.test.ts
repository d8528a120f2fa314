/*
 * Checks which profile fields are locked for combinations of sign-in service, server version and a
 * single setting that is turned on. Each row builds its own state and user.
 */
import { expect, test } from "vitest";
import { isFieldLocked } from "@/screens/edit_profile/locked_fields";
import { buildUser, seedState } from "@/state/seed_state";

// The columns are service, server version, the one setting that is "true", and the fields expected
// to be locked. Versions 5.11.0 and 5.18.0 lie on either side of 5.12, where the setting for the
// position changes its name.
test.each([
  ["ldap", "5.18.0", "LdapPositionAttributeSet", ["position"]],
  ["ldap", "5.11.0", "LdapPositionAttributeSet", []],
  ["ldap", "5.11.0", "PositionAttribute", ["position"]],
  ["saml", "5.18.0", "PositionAttribute", []],
  ["saml", "5.11.0", "SamlNicknameAttributeSet", ["nickname"]],
  ["saml", "5.18.0", "LdapNicknameAttributeSet", []],
  ["", "5.18.0", "LdapFirstNameAttributeSet", []],
])(
  "who signs in through '%s' on server %s with %s can't change %j",
  (service, version, setting, expected) => {
    const state = seedState({ general: { serverVersion: version, config: { [setting]: "true" } } });
    const user = buildUser({ id: "me", auth_service: service });
    const fields = ["firstName", "lastName", "nickname", "position"] as const;
    // The filter keeps the order of the fields, so a row with several expected fields must list
    // them in that order.
    expect(fields.filter((field) => isFieldLocked(state, user, field))).toEqual(expected);
  },
);
