import { afterAll, beforeEach } from "vitest";

import type { AsyncOperation } from "@/actions/conventions";
import { getClientConfig, getPing, setServerVersion } from "@/actions/session/server";
import { handleServerUrlChanged, handleSuccessfulLogin, login } from "@/actions/session/session";
import { Vadivi4 } from "@/client/vadivi4";
import "@/client/transport";
import { createAppStore } from "@/shell/create_store";
import { UserTypes } from "@/state/action_types/users";
import { createTestDevice } from "@/testing/test_facilities";
import { createControlClient } from "../../server/control_client";
import { DEMO_PASSWORD, DEMO_USER } from "../../server/seed/demo";
import { startServer } from "../../server/start";

function startApp() {
  const device = createTestDevice();
  return { device, store: createAppStore(device.facilities) };
}

/**
 * For tests: the app without its screens, and a demo server. Both are as new for each test, and nobody is signed
 * in. To be called once, at the top of a test file.
 */
export async function startTestSession() {
  const { url, close } = await startServer({ port: 0, controls: true });
  const server = createControlClient(url);
  let app = startApp();

  beforeEach(async () => {
    // What the last test's app has yet to send would be refused now, and sign the next one out.
    app.store.dispatch({ type: UserTypes.LOGOUT_SUCCESS });
    await server.reset();
    Vadivi4.endSession();
    app = startApp();
    await app.store.restored;
  });
  afterAll(close);

  const session = {
    /** Steers the demo server, and tells what was asked of it. */
    server,
    get device() {
      return app.device;
    },
    get store() {
      return app.store;
    },
    get entities() {
      return app.store.getState().entities;
    },

    /** Resolves to what an operation gives that must not fail. */
    async run<Data>(operation: AsyncOperation<Data>): Promise<Data> {
      const { data, error } = await app.store.dispatch(operation);
      if (error) {
        throw error;
      }
      return data;
    },

    /** Chooses the server, as its screen does. */
    async connect(): Promise<void> {
      Vadivi4.setUrl(url);
      app.store.dispatch(handleServerUrlChanged(url));
      await session.run(getPing());
      await session.run(setServerVersion(Vadivi4.getServerVersion()));
      await session.run(getClientConfig());
    },

    /** Signs in, as the login screen does, and resolves to the user's id. */
    async signIn(username = DEMO_USER): Promise<string> {
      await session.connect();
      await session.run(login(username, DEMO_PASSWORD));
      await app.store.dispatch(handleSuccessfulLogin());
      return session.entities.users.currentUserId;
    },
  };
  return session;
}
