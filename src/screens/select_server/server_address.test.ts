/*
 * Checks, through a table of typed texts and expected addresses, that getServerAddress adds or
 * upgrades the scheme, keeps port and path, drops query and closing slashes, and gives blank input
 * back empty.
 */
import { expect, test } from "vitest";
import { getServerAddress } from "./server_address";

test.each([
  ["chat.example.com", "https://chat.example.com"],
  ["http://chat.example.com:8065/", "https://chat.example.com:8065"],
  [" https://chat.example.com/team/ ", "https://chat.example.com/team"],
  ["https://chat.example.com/team?x=1#y", "https://chat.example.com/team"],
  ["localhost:8065", "https://localhost:8065"],
  ["", ""],
  ["   ", ""],
])("'%s' is tried as '%s'", (text, address) => {
  expect(getServerAddress(text)).toBe(address);
});
