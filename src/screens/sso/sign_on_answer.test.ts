/*
 * Checks with two tables how a sign-on page is recognised as the last one, and how its cookies and
 * text are read.
 */
import { expect, test } from "vitest";
import { isPage, readAnswer } from "./sign_on_answer";

const END = "https://chat.example.com/signup/gitlab/complete";

// Only the query and the fragment may differ. Another path, host, scheme or port fails, and so
// does an end address that merely appears inside a query.
test.each([
  [`${END}?code=1#done`, true],
  ["https://chat.example.com/signup/gitlab", false],
  ["https://other.example.com/signup/gitlab/complete", false],
  ["http://chat.example.com/signup/gitlab/complete", false],
  ["https://chat.example.com:8443/signup/gitlab/complete", false],
  [`https://other.example.com/?next=${END}`, false],
  ["about:blank", false],
  ["", false],
])("whether the page %j brings the answer: %s", (url, expected) => {
  expect(isPage(url, END)).toBe(expected);
});

/**
 * A complete refusal. Later rows each spoil one part of it, such as a status of 200, an empty id
 * or no status, and then expect no refusal.
 */
const refusal = { id: "api.refused", message: "No", status_code: 401 };

test.each([
  [{}, JSON.stringify(refusal), { refusal: "No" }],
  [{ CVAUTHTOKEN: "secret" }, "Welcome", { token: "secret" }],
  [{ CVAUTHTOKEN: "" }, JSON.stringify({ ...refusal, status_code: 200 }), {}],
  [{}, JSON.stringify({ ...refusal, id: "" }), {}],
  [{}, JSON.stringify({ id: "api.refused", message: "No" }), {}],
  [{}, "Please wait", {}],
  [{}, "null", {}],
])("with the cookies %j and the text %j", (cookies, text, expected) => {
  expect(readAnswer({ cookies: new Map(Object.entries(cookies)), text })).toEqual(expected);
});
