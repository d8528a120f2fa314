/*
 * Runs a server and two separate apps and checks that both show the same messages, live and after
 * a break. signIn() takes an app from the first ping to an open channel and returns a few
 * functions for writing and reading. The control client cuts the connections from the server's
 * side.
 */
import { afterAll, expect, test, vi } from "vitest";

import { loadApp } from "@/testing/test_app";
import { createControlClient } from "../../server/control_client";
import { DEMO_PASSWORD } from "../../server/seed/demo";
import { startServer } from "../../server/start";

// Set before signIn() loads an app, so that its modules find this class as the global one.
vi.stubGlobal("WebSocket", (await import("ws")).WebSocket);

const { url, close } = await startServer({ port: 0, controls: true });
const server = createControlClient(url);
afterAll(close);

async function signIn(username: string) {
  const app = await loadApp();
  const { dispatch, getState, restored } = app.createAppStore(app.createTestDevice().facilities);
  await restored;
  app.Vadivi4.setUrl(url);
  await dispatch(app.getPing());
  await dispatch(app.setServerVersion(app.Vadivi4.getServerVersion()));
  await dispatch(app.login(username, DEMO_PASSWORD));
  await dispatch(app.selectDefaultTeam());
  const { currentTeamId } = getState().entities.teams;
  await dispatch(app.loadChannelsIfNecessary(currentTeamId));
  await dispatch(app.selectDefaultChannel(currentTeamId));
  await dispatch(app.init());

  const getChannelId = () => getState().entities.channels.currentChannelId;
  return {
    write: (message: string) => dispatch(app.createPost({ channel_id: getChannelId(), message })),
    /** What was written since the start of the test, newest first. */
    read() {
      const { posts, postsInChannel } = getState().entities.posts;
      // A channel's posts can lie in several blocks, which are joined in their order.
      const order = (postsInChannel[getChannelId()] ?? []).flatMap((block) => block.order);
      // Drops other messages, such as those the server starts with.
      return order.flatMap((id) => posts[id]?.message.match(/^No\. .*/) ?? []);
    },
    isConnected: () => getState().websocket.connected,
    leave: () => dispatch(app.close()),
  };
}

test("two people read the same, also after their connection was lost for a while", async () => {
  const ines = await signIn("inesduarte");
  const ravi = await signIn("ravikelkar");
  const people = [ines, ravi];
  const until = (check: () => void) => vi.waitFor(check, { timeout: 10_000, interval: 20 });
  const untilAll = (check: (person: typeof ines) => void) => until(() => people.forEach(check));
  await untilAll((person) => expect(person.isConnected()).toBe(true));

  await ines.write("No. 1");
  await untilAll((person) => expect(person.read()).toEqual(["No. 1"]));

  // Refused first, or an app could be back before the test sees it disconnected.
  await server.refuseSockets();
  await server.dropSockets();
  await untilAll((person) => expect(person.isConnected()).toBe(false));
  await ravi.write("No. 2");
  await until(() => expect(ravi.read()).toEqual(["No. 2", "No. 1"]));
  // Only sockets are refused, so writing still works; Ines needn't have seen No. 2 yet.
  await ines.write("No. 3");
  await server.refuseSockets(false);
  await untilAll((person) => expect(person.isConnected()).toBe(true));
  // Each has missed the other's message and must catch up, in the right order.
  await untilAll((person) => expect(person.read()).toEqual(["No. 3", "No. 2", "No. 1"]));

  await ravi.write("No. 4");
  await untilAll((person) => expect(person.read()).toEqual(["No. 4", "No. 3", "No. 2", "No. 1"]));
  await Promise.all(people.map((person) => person.leave()));
});
