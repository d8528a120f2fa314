/*
 * Runs the call list operations against a test store, with server replies stubbed where a request
 * is expected. One test loads pages through the store and counts requests; the others start from a
 * seeded log of two pages with page 2 on screen and send in events as the server would push them.
 * Results are read both from what a dispatch resolves to and from the state left behind. Each test
 * builds its own store, so no list carries over between them.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { CallHistoryRecord, CallRecordingRecord } from "@/model/types/vendor";
import { seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";
import * as actions from "@/unused/actions/telephony";

/**
 * Months count from zero, so 5 is June. The time is local, as are the day limits that
 * matchesCallFilter computes, so the cases hold in whatever time zone the tests run.
 */
const NOON = new Date(2030, 5, 15, 12).getTime();
/**
 * Encoded as a whole because matchesCallFilter decodes the text before it parses it. The search is
 * in capitals and has a plus sign, so a match with "Ada +49 30 1234" needs both the lower-casing
 * and the protected sign.
 */
const FILTER = encodeURIComponent(
  "?start_date=06/15/2030&end_date=06/15/2030&direction=missed inbound&search=ADA +49",
);

const call = (id: string, fields: Partial<CallHistoryRecord> = {}): CallHistoryRecord => ({
  id,
  datetime: NOON,
  direction: "missed inbound",
  caller_id_name: "Ada +49 30 1234",
  ...fields,
});
const recording = (id: string, fields: Partial<CallRecordingRecord> = {}): CallRecordingRecord => ({
  ...call(id),
  device_user_id: "d1",
  ...fields,
});

/**
 * The filter sits under key 1 although page 2 is on screen, since new entries are matched against
 * page_list[1].
 */
const log = <Entry>(first: Entry, second: Entry) => ({
  page: 2,
  page_list: { 1: FILTER },
  records: [
    { page: 1, records: [first] },
    { page: 2, records: [second] },
  ],
  invalidate: 0 as const,
});

const createLoadedStore = () =>
  createTestStore(
    seedState({
      users: {
        callHistory: log(call("a"), call("b")),
        callRecording: log(recording("a"), recording("b")),
      },
    }),
  );

afterEach(() => vi.unstubAllGlobals());

test("pages are held, turned and asked for again when they are out of date", async () => {
  const page = (number: number) => ({
    body: {
      page: number,
      page_list: { 1: FILTER },
      records: [call(`on ${number}`)],
      contacts: [{ id: `c${number}` }],
    },
  });
  const requests = stubServer({
    "GET /users/u/teams/t/callhistory?page=0": page(0),
    "GET /users/u/teams/t/callhistory?page=1": page(1),
  });
  const store = createTestStore();
  const load = async (number: number, reuse?: number) => {
    await store.dispatch(actions.getUserCallHistory("t", "u", `?page=${number}`, number, reuse));
    const { entities } = store.getState();
    const held = entities.users.callHistory;
    return [
      requests.length,
      "records" in held && held.records.map((block) => block.page),
      Object.keys(entities.contacts.contactShared),
    ];
  };
  // With the reuse flag 0 both first loads reach the server, and page 1 is added behind page 0.
  // Without the flag, going back to page 0 costs no request and leaves the shared contacts empty.
  expect(await load(0, 0)).toEqual([1, [0], ["c0"]]);
  expect(await load(1, 0)).toEqual([2, [0, 1], ["c1"]]);
  expect(await load(0)).toEqual([2, [0, 1], []]);
  // The pushed call fits the filter in the last reply, so the list becomes out of date. The next
  // load asks again even without the flag and keeps page 1 alone.
  store.dispatch(actions.addNewCallHistoryRecordToStore("t", "u", { data: { call_history: call("new") } }));
  expect(await load(1)).toEqual([3, [1], ["c1"]]);
});

test.each<[string, Partial<CallHistoryRecord>, boolean]>([
  ["matching in every way", {}, true],
  ["late in the evening of the last day", { datetime: new Date(2030, 5, 15, 23, 59).getTime() }, true],
  ["on the next day", { datetime: new Date(2030, 5, 16).getTime() }, false],
  ["in another direction", { direction: "outbound" }, false],
  ["from somebody else", { caller_id_name: "Bob" }, false],
])("a new call joins the list when it fits the filter: %s", async (_name, fields, fits) => {
  const store = createLoadedStore();
  const message = { data: { call_history: call("new", fields) } };
  const { data } = await store.dispatch(actions.addNewCallHistoryRecordToStore("t", "u", message));
  const first = { page: 1, records: [call("new", fields), call("a")] };
  const joined = { invalidate: 1, missed_inbound_count: 1, records: [first, { page: 2 }] };
  // For arrays toMatchObject also compares the length, so the empty list here demands an empty
  // result.
  expect(data).toMatchObject(fits ? joined : []);
  expect(store.types()).toHaveLength(fits ? 1 : 0);
});

test("a new recording takes the rights of its own device only", async () => {
  const push = async (device_user_id: string) => {
    const call_recording_permission = recording("", { device_user_id, can_view: true });
    const message = { data: { call_recording: recording("new"), call_recording_permission } };
    const { data } = await createLoadedStore().dispatch(
      actions.setSingleUserCallRecording("t", "u", message),
    );
    return data?.[0];
  };
  expect(await push("d1")).toMatchObject({ id: "new", can_view: true, added_event: 1 });
  // The devices differ, so the recording comes back without rights or an added_event.
  expect(await push("d2")).toEqual(recording("new"));
});

test("changes reach the page on screen alone", async () => {
  const { dispatch } = createLoadedStore();
  const assign = (id: string) => ({ data: { call_recording: { id, assigned_contact_id: "c1" } } });
  const results = [
    await dispatch(actions.updateUserCallRecordingContactAssignStateInStore("t", "u", assign("b"))),
    await dispatch(actions.updateUserCallRecordingContactAssignStateInStore("t", "u", assign("a"))),
    await dispatch(actions.deleteUserCallRecordingFromStore("t", "u", assign("b"))),
  ];
  // Entry "a" lies on page 1, so the second event changes nothing and resolves to page 2 as the
  // first event left it.
  const assigned = recording("b", { assigned_contact_id: "c1" });
  expect(results).toEqual([{ data: [assigned] }, { data: [assigned] }, { data: [] }]);
});
