import type { PostRecord } from "@/model/types/posts";
import type { Quirks } from "./chat_server";
import type { RecordedRequest } from "./controls";
import type { LiveEvent } from "./live_sockets";

/** Which requests are meant: without a method or a path, any. "*" in the path stands for any characters. */
interface RequestPattern {
  method?: "GET" | "POST" | "PUT" | "DELETE";
  /** Without "/api/v4", such as "/channels/*"; outside the API the whole path, such as "/static/emoji/*". */
  path?: string;
}

interface Repeated extends RequestPattern {
  /** How many requests are disturbed; one unless told otherwise. */
  times?: number;
}

export type ControlClient = ReturnType<typeof createControlClient>;

/** Steers a server that was started with its test controls. */
export function createControlClient(serverUrl: string) {
  async function call<Result = unknown>(control: string, body: object = {}): Promise<Result> {
    const response = await fetch(`${serverUrl}/controls/${control}`, {
      method: "POST",
      body: JSON.stringify(body),
    });
    const result = await response.json();
    if (!response.ok) {
      throw new Error(`The control "${control}" failed: ${result.message}`);
    }
    return result;
  }

  return {
    reset: () => call("reset"),
    requests: (pattern: RequestPattern = {}) => call<RecordedRequest[]>("requests", pattern),

    failNext: (pattern: Repeated, error: { status?: number; id?: string; message?: string } = {}) =>
      call("disturb", { effect: "fail", ...pattern, ...error }),
    delayNext: (pattern: Repeated, milliseconds: number) =>
      call("disturb", { effect: "delay", ...pattern, milliseconds }),
    /** Answers with a web page, as a broken proxy does. */
    garbleNext: (pattern: Repeated) => call("disturb", { effect: "garble", ...pattern }),
    /** Breaks the connection in the middle of the answer. */
    halveNext: (pattern: Repeated) => call("disturb", { effect: "halve", ...pattern }),
    /** Closes the connection without an answer. */
    cutNext: (pattern: Repeated) => call("disturb", { effect: "cut", ...pattern }),

    expireSessions: () => call("expire_sessions"),
    dropSockets: () => call("drop_sockets"),
    refuseSockets: (refuse = true) => call("refuse_sockets", { refuse }),
    /** To the people with these usernames, or to everybody. */
    pushEvent: (event: LiveEvent, to: string[] = []) => call("push_event", { ...event, to }),

    setConfig: (changes: Record<string, string>) => call("config", changes),
    setVersion: (version: string) => call("version", { version }),
    setQuirks: (quirks: Partial<Quirks>) => call("quirks", quirks),

    /** Puts texts into the record of that name, as a server would that checks nothing. */
    overwrite: (what: "user" | "team" | "channel", name: string, fields: Record<string, string>) =>
      call("overwrite", { what, name, fields }),

    /** Posts as the user of that name, in the channel of that id or name. */
    postAs: (
      from: string,
      channel: string,
      message: string,
      more: { root_id?: string; type?: string; props?: object; pending_post_id?: string } = {},
    ) => call<PostRecord>("post", { from, channel, message, ...more }),
  };
}
