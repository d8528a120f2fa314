import { afterEach, expect, test, vi } from "vitest";
import * as actions from "@/actions/people/contacts";
import { keyById, seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";
import * as unused from "@/unused/actions/contacts";

const COMM_HISTORY = "GET /users/me/contacts/c1/commhistory";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test("the first page of outside contacts replaces what is held, the next one follows it", async () => {
  stubServer({
    "GET /users/me/contacts/outside": { body: { records: [{ id: "a" }], last_key: "k" } },
    "GET /users/me/contacts/outside?last_key=k": { body: { records: [{ id: "b" }] } },
  });
  const store = createTestStore();
  const ids = () => store.getState().entities.contacts.outsideContacts.map(({ id }) => id);
  for (const [key, expected] of [
    ["", ["a"]],
    ["k", ["a", "b"]],
    ["", ["a"]],
  ] as const) {
    await store.dispatch(actions.getOutsideContacts("me", key));
    expect(ids()).toEqual(expected);
  }
});

test("of people outside whom the server does not list there are none", async () => {
  stubServer({ "GET /users/me/contacts/outside": { body: { records: null } } });
  const store = createTestStore();
  const { data } = await store.dispatch(actions.getOutsideContacts("me"));
  expect(data?.records).toEqual([]);
  expect(store.getState().entities.contacts.outsideContacts).toEqual([]);
});

test("a contact goes only when the server has confirmed", async () => {
  const contact = { id: "c1", first_name: "Ada", last_name: "L", organization: "", delete_at: 0 };
  const store = createTestStore(seedState({ contacts: { contactList: keyById(contact) } }));
  const held = () => Object.keys(store.getState().entities.contacts.contactList);
  stubServer({});
  expect(await store.dispatch(unused.deleteContact("c1"))).toHaveProperty("error");
  expect(held()).toEqual(["c1"]);
  stubServer({ "DELETE /users/me/contacts/c1": { body: { status: "OK" } } });
  expect(await store.dispatch(unused.deleteContact("c1"))).toEqual({ id: "c1" });
  expect(held()).toEqual([]);
});

test("details come with the last five days of their history, as their own filters say", async () => {
  vi.useFakeTimers({ now: new Date(2030, 2, 3, 12), toFake: ["Date"] });
  const requests = stubServer({
    "GET /users/me/contacts/c1": { body: { id: "c1", show_chats: true, show_calls: false } },
  });
  const store = createTestStore();
  await store.dispatch(unused.getContactDetailsAndCommHistory("c1"));
  await store.dispatch(unused.getContactDetailsAndCommHistory("missing"));
  expect(requests).toEqual([
    "GET /users/me/contacts/c1",
    `${COMM_HISTORY}?start_date=02%2F26%2F2030&end_date=03%2F03%2F2030&show_chats=true`,
    "GET /users/me/contacts/missing",
  ]);
  expect(store.types()).not.toContain("LOG_ERROR");
});

test("filters are saved before the history is loaded with them", async () => {
  const change = () => unused.updateContactCommHistorySetting("me", "c1", "", "", false, true);
  const store = createTestStore();
  expect(stubServer({})).toEqual([]);
  await store.dispatch(change());
  const requests = stubServer({
    "PUT /users/me/contacts/c1/settings": {},
    [`${COMM_HISTORY}?show_calls=true`]: { body: { records: [{ id: "h1" }], new_data: true } },
  });
  await store.dispatch(change());
  expect(requests).toHaveLength(2);
  expect(store.getState().entities.contacts).toMatchObject({
    contactDetails: { show_chats: false, show_calls: true },
    contactCommHistory: { h1: { id: "h1" } },
  });
});
