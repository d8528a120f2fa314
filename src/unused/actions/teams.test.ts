/*
 * Checks that new permissions are merged into the stored ones and do not replace them. The store
 * starts with phone, a stubbed request brings chat for the current team without a team id being
 * passed, and a pushed message brings contacts; all three must remain.
 */
import { afterEach, expect, test, vi } from "vitest";
import { seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";
import { loadTeamUserApp, updateAppListStateInStore } from "@/unused/actions/teams";

afterEach(() => vi.unstubAllGlobals());

test("permissions are those of the current team and add to what is held", async () => {
  stubServer({ "GET /teams/t1/users/me/apps?user_id=me&team_id=t1": { body: { chat: true } } });
  const store = createTestStore(
    seedState({
      users: { currentUserId: "me" },
      teams: { currentTeamId: "t1" },
      apps: { appsPermission: { phone: true } },
    }),
  );
  await store.dispatch(loadTeamUserApp());
  await store.dispatch(updateAppListStateInStore("t1", "me", { data: { applist: '{"contacts":true}' } }));
  const { appsPermission } = store.getState().entities.apps;
  expect(appsPermission).toEqual({ phone: true, chat: true, contacts: true });
});
