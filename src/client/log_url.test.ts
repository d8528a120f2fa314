/*
 * Checks that a logged address keeps known route words in their exact case and shows `<filtered>`
 * for other names and the whole query.
 */
import { expect, test } from "vitest";

import { cleanUrlForLogging } from "@/client/log_url";

test.each([
  [
    "/api/v4/users/abc/teams/def/members?page=0",
    "/api/v4/users/<filtered>/teams/<filtered>/members?<filtered>",
  ],
  ["/api/v4/users/me/contacts", "/api/v4/users/me/<filtered>"],
  ["/api/v4//Users/", "/api/v4//<filtered>/"],
])("%s is logged as %s", (path, logged) => {
  expect(cleanUrlForLogging("https://chat.test", `https://chat.test${path}`)).toBe(logged);
});
