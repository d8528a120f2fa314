import { vi } from "vitest";

import { noteNews } from "@/actions/late_answers";
import { Vadivi4 } from "@/client/vadivi4";
import "@/client/transport";
import { isBatch } from "@/state/batch_actions";
import { rootReducer } from "@/state/reducers/root";
import { seedState } from "@/state/seed_state";
import type { ActionRecord, BatchRecord, Operation } from "@/state/types/actions";
import { getParts } from "@/utils/large_record";

type Sent = ActionRecord | BatchRecord;

const unpack = (record: Sent): ActionRecord[] =>
  isBatch(record) ? record.payload.flatMap(unpack) : [record];

/** Whoever changes what the state holds, in place of a copy, gets an error. Screens would not notice the change. */
function freeze(value: unknown): void {
  if (typeof value === "object" && value !== null && !Object.isFrozen(value)) {
    for (const part of getParts(value as Record<string, unknown>)) {
      Object.freeze(part);
      Object.values(part).forEach(freeze);
    }
  }
}

/** For tests: runs operations over the real reducers and remembers every record that they dispatch. */
export function createTestStore(state = seedState({})) {
  const records: ActionRecord[] = [];
  const getState = () => state;

  function dispatch<Result>(operation: Operation<Result>): Result;
  function dispatch<Record extends Sent>(record: Record): Record;
  function dispatch(sent: Operation<unknown> | Sent): unknown {
    if (typeof sent === "function") {
      return sent(dispatch, getState);
    }
    records.push(...unpack(sent));
    noteNews(sent);
    const { offline, ...rest } = state;
    freeze(rest);
    state = { ...rootReducer(rest, sent), offline };
    return sent;
  }

  return { dispatch, getState, records, types: () => records.map(({ type }) => type) };
}

export const TEST_SERVER = "https://chat.test";

interface Answer {
  status?: number;
  body?: unknown;
}

/**
 * For tests: answers each request, such as "GET /users/me?page=0", from the table and all others with a 404.
 * Gives the list of the requests so far, each followed by its body.
 */
export function stubServer(answers: Record<string, Answer | (() => Promise<Answer>)>): string[] {
  const requests: string[] = [];
  Vadivi4.setUrl(TEST_SERVER);
  vi.stubGlobal("fetch", async (url: string, { method = "GET", body }: RequestInit = {}) => {
    const request = `${method} ${url.replace(Vadivi4.getBaseRoute(), "")}`;
    requests.push(typeof body === "string" ? `${request} ${body}` : request);
    const given = answers[request] ?? { status: 404, body: { message: "Not found", status_code: 404 } };
    const answer = typeof given === "function" ? await given() : given;
    return new Response(JSON.stringify(answer.body ?? {}), { status: answer.status ?? 200 });
  });
  return requests;
}
