/*
 * Checks what the login screen asks for under different server settings and what it says of a
 * refusal, using the English messages. The settings are spread together to make servers that take
 * several ways to sign in.
 */
import { expect, test } from "vitest";
import { getFormatter } from "@/i18n/formatter";
import { getLoginPlaceholder, getMissingIdMessage, getRefusal } from "./login_messages";

const formatter = getFormatter("en");
const email = { EnableSignInWithEmail: "true" };
const username = { EnableSignInWithUsername: "true" };
const ldap = { EnableLdap: "true" };

test.each([
  [{}, "", ""],
  [email, "Email", "Please enter your email"],
  [{ ...email, ...username }, "Email or Username", "Please enter your email or username"],
  [
    { ...email, ...username, ...ldap },
    "Email, Username or AD/LDAP Username",
    "Please enter your email, username or AD/LDAP username",
  ],
  [{ ...ldap, LdapLoginFieldName: "Staff number" }, "Staff number", "Please enter your Staff number"],
])("what %o asks for", (config, placeholder, missing) => {
  // The two texts are built apart, one by joining words and one by a key into a table, so a row
  // holds both against the same settings.
  expect(getLoginPlaceholder(config, formatter)).toBe(placeholder);
  const message = getMissingIdMessage(config, formatter);
  expect(formatter.formatMessage(message, message.values)).toBe(missing);
});

const invalid = { message: "Received invalid response", intl: { id: "mobile.request.invalid_response" } };
const wantsToken = { server_error_id: "mfa.validate_token.authenticate.app_error", message: "Bad token" };

// The error that wants a token stands in two rows: nothing is shown before one was sent, the error
// itself afterwards. An error without a server id also comes back whole.
test.each([
  ["no error", null, false, undefined],
  ["a token is wanted", wantsToken, false, undefined],
  ["a token was refused", wantsToken, true, wantsToken],
  ["no answer", invalid, false, invalid],
  [
    "an unknown user",
    { server_error_id: "store.sql_user.get_for_login.app_error", message: "x" },
    false,
    { intl: { id: "login.userNotFound" } },
  ],
])("%s", (_case, error, tokenWasSent, shown) => {
  expect(getRefusal(error, tokenWasSent)).toEqual(shown);
});
