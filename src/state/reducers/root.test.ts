/*
 * Runs records and batches through the whole `rootReducer`, starting from `initialState`, to check
 * what only shows when the slices work together: that the state stays the same object when nothing
 * changes, that batches keep their order, and what a reset or a logout leaves behind. Timers are
 * faked only where the announcement of a logout is awaited.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import { WebsocketEvents } from "@/model/constants/websocket";
import { BuildConfig } from "@/platform/build_config";
import { EmojiTypes } from "@/state/action_types/emojis";
import { GeneralTypes } from "@/state/action_types/general";
import { UserTypes } from "@/state/action_types/users";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import { initialState } from "@/state/initial_state";
import { rootReducer } from "@/state/reducers/root";
import type { ActionRecord, BatchRecord } from "@/state/types/actions";

const addEmoji = (emoji: string): ActionRecord => ({ type: ViewActionTypes.ADD_RECENT_EMOJI, emoji });

const reduce = (...records: (ActionRecord | BatchRecord)[]) => records.reduce(rootReducer, initialState);

test("a new app knows its server and has every slice", () => {
  const state = rootReducer(undefined, { type: "do_nothing" });
  // Compares by identity: a missing state is replaced by `initialState` itself, and an unknown
  // record must not copy it.
  expect(state).toBe(initialState);
  expect(state.views.selectServer.serverUrl).toBe(BuildConfig.DefaultServerUrl);
  expect(state.device.connection).toBe(true);
  expect(state.entities.contacts.contactList).toEqual({});
});

describe("a record that changes nothing leaves the very same state", () => {
  // Built once and shared by the cases below, which repeat its config, draft and emoji so that
  // they bring nothing new.
  const state = reduce(
    { type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: { SiteName: "Harbour" } },
    { type: ViewActionTypes.POST_DRAFT_CHANGED, channelId: "c1", draft: "hello" },
    addEmoji("tada"),
  );
  // The cases cover values already held, things that were not there to remove, and an empty batch.
  // The dimensions are spread into a new object, so a slice that compared by identity alone would
  // fail.
  test.each<ActionRecord | BatchRecord>([
    { type: "do_nothing" },
    { type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: { SiteName: "Harbour" } },
    { type: ViewActionTypes.POST_DRAFT_CHANGED, channelId: "c1", draft: "hello" },
    { type: ViewActionTypes.DATA_CLEANUP, payload: {} },
    { type: "DEVICE_DIMENSIONS_CHANGED", data: { ...state.device.dimension } },
    { type: EmojiTypes.DELETED_CUSTOM_EMOJI, data: { id: "unknown" } },
    { type: WebsocketEvents.STOP_TYPING, data: { id: "c1", userId: "u1", now: 1 } },
    addEmoji("tada"),
    batchActions([]),
  ])("$type", (record) => {
    expect(rootReducer(state, record)).toBe(state);
  });
});

test("a batch is applied in order, with the batches inside it in their place", () => {
  const inner = batchActions([addEmoji("two"), addEmoji("three")], "ANY_LABEL");
  const state = reduce(batchActions([addEmoji("one"), inner, addEmoji("four")]));
  // A new emoji goes to the front, so the list reads backwards: "one" was applied first and "four"
  // last, with the inner batch between them.
  expect(state.views.recentEmojis).toEqual(["four", "three", "two", "one"]);
});

test("a reset forgets all, but not what its batch brings back", () => {
  // The emoji, the login error and the token "old" are there before the batch. The reset drops all
  // three, and the record after it in the same batch files "token" on the fresh state.
  const state = reduce(
    addEmoji("tada"),
    { type: UserTypes.LOGIN_FAILURE, error: { message: "no" } },
    { type: GeneralTypes.RECEIVED_APP_DEVICE_TOKEN, data: "old" },
    batchActions([
      { type: General.OFFLINE_STORE_RESET },
      { type: GeneralTypes.RECEIVED_APP_DEVICE_TOKEN, data: "token" },
    ]),
  );
  const { general } = initialState.entities;
  // Comparing the whole state shows that no other slice kept anything.
  expect(state).toEqual({
    ...initialState,
    entities: { ...initialState.entities, general: { ...general, deviceToken: "token" } },
  });
});

describe("a logout", () => {
  // Runs even when a test fails halfway, so fake timers don't leak into the next one.
  afterEach(() => vi.useRealTimers());

  test("is announced once, after the dispatch is over", () => {
    // Must come before the dispatch, or the reducer's `setTimeout` would use the real clock and
    // `runAllTimers` would not find it.
    vi.useFakeTimers();
    const onReset = vi.fn();
    AppEventEmitter.on("NAVIGATION_RESET", onReset);
    // The logout is followed by another record in its batch, so an event sent at once would arrive
    // before the batch is done.
    reduce(batchActions([{ type: UserTypes.LOGOUT_SUCCESS }, addEmoji("tada")]));
    expect(onReset).not.toHaveBeenCalled();
    vi.runAllTimers();
    expect(onReset).toHaveBeenCalledOnce();
    // The emitter is shared, so a listener left on it would go on hearing later logouts.
    AppEventEmitter.off("NAVIGATION_RESET", onReset);
  });

  test("keeps the device token and the foreground flag, and forgets the server", () => {
    const state = reduce(
      { type: GeneralTypes.RECEIVED_APP_STATE, data: true },
      { type: GeneralTypes.RECEIVED_APP_DEVICE_TOKEN, data: "token" },
      { type: GeneralTypes.RECEIVED_APP_CREDENTIALS, data: { url: "https://chat.example" } },
      { type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: { SiteName: "Harbour" } },
      { type: GeneralTypes.RECEIVED_SERVER_VERSION, data: "5.12.0" },
      { type: UserTypes.LOGOUT_SUCCESS },
    );
    // The url, the config and the server version were set as well; comparing the whole slice
    // proves that they are back at their initial values.
    expect(state.entities.general).toEqual({
      ...initialState.entities.general,
      appState: true,
      deviceToken: "token",
    });
  });
});

test("the live connection remembers when it first came up and went down", () => {
  const state = reduce(
    { type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: 10 },
    { type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: 20 },
    { type: GeneralTypes.WEBSOCKET_FAILURE, timestamp: 30, error: 1 },
    { type: GeneralTypes.WEBSOCKET_FAILURE, timestamp: 40, error: 2 },
  );
  // The second success at 20 leaves 10 in place, and the second failure at 40 leaves 30.
  // `toMatchObject` ignores the other fields of the slice.
  expect(state.websocket).toMatchObject({ connected: false, lastConnectAt: 10, lastDisconnectAt: 30 });
});
