/*
 * Turns the server's settings and errors into the texts of the login screen. Settings are strings,
 * so a way to sign in is on just when its flag reads "true". The placeholder and the message for a
 * missing id go through the ways in the same order: email, username, LDAP.
 */
import type { ShownError } from "@/components/error_label";
import type { MessageFormatter } from "@/i18n/formatter";
import { type FilledMessage, t } from "@/i18n/message";
import type { ReportedError } from "@/model/types/errors";
import type { StoreState } from "@/state/types/store";

type Config = StoreState["entities"]["general"]["config"];

/**
 * These ids come both when a token is missing and when it was refused, which is why getRefusal
 * also has to know whether one was sent.
 */
const MFA_ERRORS = [
  "mfa.validate_token.authenticate.app_error",
  "ent.mfa.validate_token.authenticate.app_error",
];

const NOT_FOUND = { id: "login.userNotFound" };
const WRONG_PASSWORD = { id: "login.invalidPassword" };

/**
 * Different server ids that mean the same to the user share a message. For an id not listed here,
 * getRefusal hands back the server's own error.
 */
const REFUSALS = new Map([
  ["store.sql_user.get_for_login.app_error", NOT_FOUND],
  ["ent.ldap.do_login.user_not_registered.app_error", NOT_FOUND],
  ["api.user.check_user_password.invalid.app_error", WRONG_PASSWORD],
  ["ent.ldap.do_login.invalid_password.app_error", WRONG_PASSWORD],
]);

const isOn = (flag: string | undefined): boolean => flag === "true";

export const asksForToken = (error: ReportedError | null | undefined): boolean =>
  MFA_ERRORS.includes(error?.server_error_id ?? "");

/** What to say of a refused login. That a token is wanted shows only once one has been sent. */
export function getRefusal(error: ReportedError | null, tokenWasSent: boolean): ShownError | undefined {
  if (!error || (asksForToken(error) && !tokenWasSent)) {
    return undefined;
  }
  const intl = REFUSALS.get(error.server_error_id ?? "");
  return intl ? { intl } : error;
}

/** "Email, Username or AD/LDAP Username", as far as the server takes them. */
export function getLoginPlaceholder(config: Config, { formatMessage }: MessageFormatter): string {
  const ways = [
    isOn(config.EnableSignInWithEmail) && formatMessage({ id: "login.email", defaultMessage: "Email" }),
    isOn(config.EnableSignInWithUsername) &&
      formatMessage({ id: "login.username", defaultMessage: "Username" }),
    isOn(config.EnableLdap) &&
      (config.LdapLoginFieldName ||
        formatMessage({ id: "login.ldapUsername", defaultMessage: "AD/LDAP Username" })),
  ].filter((way) => way !== false);
  // Taking the last way off leaves the others for join: three ways give "Email, Username" before
  // the "or", two give "Email or Username", and one stands alone.
  const last = ways.pop() ?? "";
  const or = formatMessage({ id: "login.or", defaultMessage: "or" });
  return ways.length > 0 ? `${ways.join(", ")} ${or} ${last}` : last;
}

/** By the ways to sign in that the server takes. */
const MISSING_IDS = new Map([
  ["Email", t("login.noEmail")],
  ["Username", t("login.noUsername")],
  ["LdapUsername", t("login.noLdapUsername")],
  ["EmailUsername", t("login.noEmailUsername")],
  ["EmailLdapUsername", t("login.noEmailLdapUsername")],
  ["UsernameLdapUsername", t("login.noUsernameLdapUsername")],
  ["EmailUsernameLdapUsername", t("login.noEmailUsernameLdapUsername")],
]);

export function getMissingIdMessage(config: Config, { formatMessage }: MessageFormatter): FilledMessage {
  // The names run together into a key of MISSING_IDS, so their order must match the keys there:
  // email and LDAP give "EmailLdapUsername".
  const ways = [
    isOn(config.EnableSignInWithEmail) && "Email",
    isOn(config.EnableSignInWithUsername) && "Username",
    isOn(config.EnableLdap) && "LdapUsername",
  ];
  // Handed over with whichever message is chosen, for those that name the LDAP field.
  const ldapUsername =
    config.LdapLoginFieldName ||
    formatMessage({ id: "login.ldapUsernameLower", defaultMessage: "AD/LDAP username" });
  return { id: MISSING_IDS.get(ways.filter(Boolean).join("")) ?? "", values: { ldapUsername } };
}
