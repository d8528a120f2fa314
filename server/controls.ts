import type { IncomingMessage } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { API_PATH } from "./api";
import { badRequest } from "./api_error";
import { type ChatServer, NO_QUIRKS, type Quirks } from "./chat_server";
import { publishPost } from "./posting";
import { type Fields, OK, Reply, type RequestBody } from "./request";
import { createStore, type SeedChoice } from "./seed/create_store";

/*
 * Test controls, each a POST with a JSON body; `control_client.ts` speaks them with types.
 *
 *   /controls/reset                                     back to the seed: no sessions, faults or changes left
 *   /controls/requests   {method?, path?}               the API requests received since the reset
 *   /controls/disturb    {method?, path, times, ...}    fail, delay, garble, halve or cut the next answers that match
 *   /controls/expire_sessions, /controls/drop_sockets
 *   /controls/refuse_sockets {refuse}
 *   /controls/push_event {event, data, broadcast, to?}  to the people with these usernames, or to everybody
 *   /controls/config     {name: text, ...}              changes the client configuration and tells everybody
 *   /controls/version    {version}
 *   /controls/quirks     {name: flag, ...}              see `Quirks` in chat_server.ts
 *   /controls/overwrite  {what, name, fields}           puts texts that no client could send into a record
 *   /controls/post       {from, channel, message, ...}  posts as somebody; `channel` is an id or a name
 *
 * A path is written without "/api/v4"; "*" in it stands for any characters. What lies outside the API, such as pages
 * and emoji pictures, is disturbed only by its path.
 */

export interface RecordedRequest {
  method: string;
  path: string;
  query: Record<string, string>;
  body: unknown;
  time: number;
}

const EFFECTS = ["fail", "delay", "garble", "halve", "cut"] as const;

interface Fault {
  effect: (typeof EFFECTS)[number];
  matches: (method: string, path: string) => boolean;
  hasPath: boolean;
  left: number;
  milliseconds: number;
  error: { id: string; message: string; status_code: number };
}

export function createControls(server: ChatServer, seed: SeedChoice) {
  let requests: RecordedRequest[] = [];
  let faults: Fault[] = [];
  const { config: originalConfig, version: originalVersion } = server;

  const actions: Record<string, (fields: Fields) => unknown> = {
    reset() {
      requests = [];
      faults = [];
      server.sessions.closeAll();
      server.sockets.reset();
      server.store = createStore(seed, server.url);
      server.version = originalVersion;
      server.config = originalConfig;
      Object.assign(server.quirks, NO_QUIRKS);
      return OK;
    },
    requests(fields) {
      const matches = readPattern(fields);
      return requests.filter(({ method, path }) => matches(method, path));
    },
    disturb(fields) {
      faults.push(readFault(fields));
      return OK;
    },
    expire_sessions() {
      server.sessions.closeAll();
      return OK;
    },
    drop_sockets() {
      server.sockets.drop();
      return OK;
    },
    refuse_sockets(fields) {
      server.sockets.refusing = fields.flag("refuse");
      return OK;
    },
    push_event(fields) {
      const names = fields.texts("to");
      const userIds = names.map((name) => findUserId(server, name));
      server.sockets.send(names.length > 0 ? userIds : "everyone", {
        event: fields.text("event"),
        data: fields.record("data"),
        broadcast: fields.record("broadcast"),
      });
      return OK;
    },
    config(fields) {
      server.config = { ...server.config, ...fields.textValues() };
      server.events.configChanged(server.config);
      return OK;
    },
    version(fields) {
      server.version = fields.text("version");
      return OK;
    },
    quirks(fields) {
      for (const name of Object.keys(NO_QUIRKS) as (keyof Quirks)[]) {
        server.quirks[name] = fields.has(name) ? fields.flag(name) : server.quirks[name];
      }
      return OK;
    },
    overwrite(fields) {
      const { store } = server;
      const name = fields.text("name");
      const texts = fields.fields("fields").textValues();
      switch (fields.text("what")) {
        case "user":
          store.saveUser({ ...store.user(findUserId(server, name)), ...texts });
          break;
        case "channel":
          store.saveChannel({ ...store.channel(findChannelId(server, name)), ...texts });
          break;
        case "team": {
          const team = store.findTeamByName(name);
          if (!team) {
            throw badRequest(`There is no team "${name}".`);
          }
          store.teams.set(team.id, { ...team, ...texts });
          break;
        }
        default:
          throw badRequest('"what" must be user, channel or team.');
      }
      return OK;
    },
    post(fields) {
      return publishPost(server, {
        userId: findUserId(server, fields.text("from")),
        channelId: findChannelId(server, fields.text("channel")),
        message: fields.optionalText("message"),
        rootId: fields.optionalText("root_id"),
        type: fields.optionalText("type"),
        props: fields.record("props"),
        pendingPostId: fields.optionalText("pending_post_id"),
      });
    },
  };

  return {
    owns: (url: URL) => url.pathname.startsWith("/controls/"),

    answer(url: URL, body: RequestBody): Reply {
      const name = url.pathname.slice("/controls/".length);
      const action = Object.hasOwn(actions, name) ? actions[name] : undefined;
      if (!action) {
        throw badRequest(`There is no control "${name}".`);
      }
      return new Reply(action(body.fields()));
    },

    /** Notes an API request, and lets the faults happen that were ordered for it. */
    async disturb(
      { method = "" }: IncomingMessage,
      url: URL,
      body: RequestBody,
    ): Promise<Reply | "halve" | "cut" | undefined> {
      const isApi = url.pathname.startsWith(`${API_PATH}/`);
      const path = isApi ? url.pathname.slice(API_PATH.length) : url.pathname;
      if (isApi) {
        const query = Object.fromEntries(url.searchParams);
        requests.push({ method, path, query, body: body.preview(), time: Date.now() });
      }
      const ordered = faults.filter((each) => each.left > 0 && (isApi || each.hasPath));
      for (const fault of ordered.filter((each) => each.matches(method, path))) {
        fault.left -= 1;
        switch (fault.effect) {
          case "delay":
            await wait(fault.milliseconds);
            break;
          case "fail":
            return new Reply(fault.error, {}, fault.error.status_code);
          case "garble":
            return new Reply(
              Buffer.from("<html><h1>Bad gateway</h1></html>"),
              { "Content-Type": "text/html" },
              502,
            );
          default:
            return fault.effect;
        }
      }
      return undefined;
    },
  };
}

function readPattern(fields: Fields): Fault["matches"] {
  const method = fields.optionalText("method");
  const parts = fields.optionalText("path", "*").split("*");
  const pattern = new RegExp(
    `^${parts.map((part) => part.replace(/[.+?^${}()|[\]\\]/g, "\\$&")).join(".*")}$`,
  );
  return (actualMethod, path) => (!method || method === actualMethod) && pattern.test(path);
}

function readFault(fields: Fields): Fault {
  const effect = EFFECTS.find((each) => each === fields.text("effect"));
  if (!effect) {
    throw badRequest(`"effect" must be one of ${EFFECTS.join(", ")}.`);
  }
  return {
    effect,
    matches: readPattern(fields),
    hasPath: !["", "*"].includes(fields.optionalText("path")),
    left: fields.number("times", 1),
    milliseconds: fields.number("milliseconds", 1000),
    error: {
      id: fields.optionalText("id", "api.test.app_error"),
      message: fields.optionalText("message", "The server refused."),
      status_code: fields.number("status", 500),
    },
  };
}

function findUserId(server: ChatServer, username: string): string {
  const user = server.store.findUserByName(username);
  if (!user) {
    throw badRequest(`There is no user "${username}".`);
  }
  return user.id;
}

function findChannelId({ store }: ChatServer, name: string): string {
  const channel = store.channels.get(name) ?? [...store.channels.values()].find((each) => each.name === name);
  if (!channel) {
    throw badRequest(`There is no channel "${name}".`);
  }
  return channel.id;
}
