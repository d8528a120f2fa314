/*
 * Seeds server versions, configurations and user locales, and checks what the selectors conclude
 * from them. The settings are strings, so "false" has to be compared as text.
 */
import { expect, it } from "vitest";
import { getCurrentLocale } from "@/selectors/common";
import {
  canUploadFilesOnMobile,
  getAutolinkedUrlSchemes,
  hasNewPermissions,
  isCompatibleWithJoinViewTeamPermissions,
} from "@/selectors/general";
import { buildUser, keyById, seedState } from "@/state/seed_state";

// A preview build can have what a later release lacks: "5.9.0.dev" passes the second gate for its
// "dev", while plain "5.9.0" must wait for 5.10. That 5.10 passes shows that the parts are
// compared as numbers, not as text.
it.each([
  ["4.8.0", false, false],
  ["4.8.0.dev", true, false],
  ["4.8.1.1234.abc", true, false],
  ["4.9.0", true, false],
  ["5.9.0.dev", true, true],
  ["5.9.0", true, false],
  ["5.10.0.5.10.0.abc.false", true, true],
  ["", false, false],
])("knows what a server of version %j can do", (serverVersion, newPermissions, teamPermissions) => {
  const state = seedState({ general: { serverVersion } });
  expect(hasNewPermissions(state)).toBe(newPermissions);
  expect(isCompatibleWithJoinViewTeamPermissions(state)).toBe(teamPermissions);
});

it("reads what the server's configuration allows", () => {
  const config = {
    CustomUrlSchemes: "git,ssh",
    EnableFileAttachments: "false",
    EnableMobileFileUpload: "true",
  };
  const state = seedState({ general: { config } });
  expect(getAutolinkedUrlSchemes(state)).toEqual(["http", "https", "ftp", "mailto", "tel", "git", "ssh"]);
  // Switching off attachments as a whole outweighs the mobile setting, which is "true" here.
  expect(canUploadFilesOnMobile(state)).toBe(false);
  // A setting that is missing counts as allowed.
  expect(canUploadFilesOnMobile(seedState({}))).toBe(true);
});

it("speaks the user's language, or the device's when the user has chosen none", () => {
  const getLocaleOf = (locale: string) =>
    getCurrentLocale(
      seedState({ users: { currentUserId: "me", profiles: keyById(buildUser({ id: "me", locale })) } }),
    );
  expect(getLocaleOf("pt-BR")).toBe("pt-BR");
  // Compared with the default state, not with a fixed language, so the test does not depend on the
  // device's own.
  expect(getLocaleOf("")).toBe(getCurrentLocale(seedState({})));
});
