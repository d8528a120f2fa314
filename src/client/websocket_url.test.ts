/*
 * Checks in one table which socket address follows from the platform, the server's address and its
 * configuration; the server's address is set on the shared client, where `getWebSocketUrl` reads
 * it.
 */
import { expect, test } from "vitest";

import { Vadivi4 } from "@/client/vadivi4";
import { getWebSocketUrl } from "@/client/websocket_url";

const PATH = "/api/v4/websocket";

// A port in the address wins over the configured one: 8065 stays although 9000 is set. Without
// one, 8443 is filled in, but not on Android, which also keeps `https`. A slash at the end is
// dropped before the path is added.
test.each<[string, string, Record<string, string>, string]>([
  ["web", "https://chat.test", {}, `wss://chat.test${PATH}`],
  ["web", "http://chat.test:8065", { WebsocketPort: "9000" }, `ws://chat.test:8065${PATH}`],
  ["web", "https://chat.test/team", { WebsocketSecurePort: "8443" }, `wss://chat.test:8443/team${PATH}`],
  ["web", "https://chat.test", { WebsocketURL: "wss://chat.test:7000/" }, `wss://chat.test:7000${PATH}`],
  ["android", "https://chat.test/team", { WebsocketSecurePort: "8443" }, `https://chat.test/team${PATH}`],
  ["android", "https://chat.test", { WebsocketURL: "wss://chat.test:7000" }, `wss://chat.test:7000${PATH}`],
  ["web", "https://chat.test", { WebsocketURL: "wss://live.test" }, `wss://live.test${PATH}`],
  ["web", "http://chat.test", { WebsocketURL: "ws://live.test:9000" }, `ws://live.test:9000${PATH}`],
  // The token would cross the network in the open.
  ["web", "https://chat.test", { WebsocketURL: "ws://live.test" }, `wss://chat.test${PATH}`],
  ["android", "https://chat.test", { WebsocketURL: "ws://chat.test" }, `https://chat.test${PATH}`],
])("on %s, %s with %j listens at %s", (platform, serverUrl, config, expected) => {
  Vadivi4.setUrl(serverUrl);
  expect(getWebSocketUrl(config, platform)).toBe(expected);
});
