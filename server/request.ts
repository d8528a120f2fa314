/*
 * Holds what a route handler receives and may answer, and turns untyped input into checked values.
 * A handler asks `RequestBody` for the form it expects, mostly `Fields`, and then reads the fields
 * one by one by type. Input of the wrong shape ends in `badRequest` at the moment it is read, so
 * handlers should read what they need before they change the store.
 */
import type { IncomingHttpHeaders, OutgoingHttpHeaders } from "node:http";
import { badRequest } from "./api_error";
import type { ChatServer } from "./chat_server";
import { type Form, parseForm } from "./multipart";
import type { Session } from "./sessions";

export interface PublicRequest {
  server: ChatServer;
  query: URLSearchParams;
  headers: IncomingHttpHeaders;
  body: RequestBody;
}

export interface ApiRequest<Params = Record<string, string>> extends PublicRequest {
  params: Params;
  session: Session;
  /** The signed-in user's id. */
  userId: string;
}

/** For answers that are more than a record with status 200. A buffer goes out as it is. */
export class Reply {
  constructor(
    readonly body: unknown,
    readonly headers: OutgoingHttpHeaders = {},
    readonly status = 200,
  ) {}
}

export const OK = { status: "OK" };

/** The page of a list that a query asks for. */
export function takePage<Item>(list: readonly Item[], query: URLSearchParams): Item[] {
  // What is missing, unreadable or negative leads to the first page.
  const page = Math.max(0, Number.parseInt(query.get("page") ?? "", 10) || 0);
  // The size stays between 1 and 200. As 0 counts as absent, "0" gives 60, while "-5" gives 1 and
  // "500" gives 200. Page 2 with size 50 is the slice from 100 up to, but without, 150.
  const size = Math.min(200, Math.max(1, Number.parseInt(query.get("per_page") ?? "", 10) || 60));
  return list.slice(page * size, (page + 1) * size);
}

/** Reads a body as JSON whatever its content type, since clients set none. */
export class RequestBody {
  constructor(
    private readonly content: Buffer,
    private readonly contentType: string,
  ) {}

  fields(): Fields {
    return new Fields(this.json());
  }

  records(): Fields[] {
    return readRecords(this.json(), "The body");
  }

  texts(): string[] {
    const list = this.json();
    if (!isTextList(list)) {
      throw badRequest("The body must be a list of texts.");
    }
    return list;
  }

  form(): Form {
    return parseForm(this.content, this.contentType);
  }

  urlEncoded(): URLSearchParams {
    return new URLSearchParams(this.content.toString("utf8"));
  }

  /** For the log of requests: the record, or only the size of anything else. */
  preview(): unknown {
    // A broken body must not stop the logging, so the error ends here; an empty body fails to
    // parse too and shows as "0 bytes".
    try {
      return this.json();
    } catch {
      return `${this.content.length} bytes`;
    }
  }

  private json(): unknown {
    try {
      return JSON.parse(this.content.toString("utf8"));
    } catch {
      throw badRequest("The body is not valid JSON.");
    }
  }
}

/** The fields of a record that came from outside, read one by one with the type they must have. */
export class Fields {
  private readonly values: Map<string, unknown>;

  constructor(record: unknown) {
    if (typeof record !== "object" || record === null || Array.isArray(record)) {
      throw badRequest("A record was expected.");
    }
    // A map knows just the record's own fields, so a name such as "toString" is not found by
    // inheritance.
    this.values = new Map(Object.entries(record));
  }

  has(name: string): boolean {
    return this.values.get(name) !== undefined && this.values.get(name) !== null;
  }

  /**
   * For required texts: an empty one counts as missing as well.
   */
  text(name: string): string {
    const value = this.optionalText(name);
    if (!value) {
      throw badRequest(`"${name}" is missing.`);
    }
    return value;
  }

  optionalText(name: string, absent = ""): string {
    // Null counts as absent, but an empty text is kept, so a client can clear a value by sending
    // "".
    const value = this.values.get(name) ?? absent;
    if (typeof value !== "string") {
      throw badRequest(`"${name}" must be a text.`);
    }
    return value;
  }

  flag(name: string): boolean {
    const value = this.values.get(name) ?? false;
    if (typeof value !== "boolean") {
      throw badRequest(`"${name}" must be true or false.`);
    }
    return value;
  }

  number(name: string, absent: number): number {
    const value = this.values.get(name) ?? absent;
    // JSON can write a number too large to hold, such as 1e999, which parses to Infinity and is
    // refused here.
    if (typeof value !== "number" || !Number.isFinite(value)) {
      throw badRequest(`"${name}" must be a number.`);
    }
    return value;
  }

  texts(name: string): string[] {
    const value = this.values.get(name) ?? [];
    if (!isTextList(value)) {
      throw badRequest(`"${name}" must be a list of texts.`);
    }
    return value;
  }

  records(name: string): Fields[] {
    return readRecords(this.values.get(name) ?? [], `"${name}"`);
  }

  /** The whole record, when all its values are texts. */
  textValues(): Record<string, string> {
    // Null becomes "", while a number or a flag makes the whole call fail.
    return Object.fromEntries(Array.from(this.values.keys(), (name) => [name, this.optionalText(name)]));
  }

  fields(name: string): Fields {
    return new Fields(this.record(name));
  }

  record(name: string): Record<string, unknown> {
    const value = this.values.get(name) ?? {};
    if (typeof value !== "object" || value === null || Array.isArray(value)) {
      throw badRequest(`"${name}" must be a record.`);
    }
    // A shallow copy, so the caller can add or replace fields without changing this record.
    return { ...value };
  }
}

function readRecords(value: unknown, name: string): Fields[] {
  if (!Array.isArray(value)) {
    throw badRequest(`${name} must be a list of records.`);
  }
  // One item that is no record makes the whole list fail.
  return value.map((item) => new Fields(item));
}

function isTextList(value: unknown): value is string[] {
  return Array.isArray(value) && value.every((item) => typeof item === "string");
}
