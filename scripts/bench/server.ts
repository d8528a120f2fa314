/*
 * Measures a whole sign-in at the level of HTTP, without the app. Requests that don't need each
 * other's answers go out together, and a group starts when the one before has been answered, since
 * later paths contain ids from earlier answers. All of them pass through one helper, which keeps
 * the count and the slowest time and adds the token once there is one. A failed request ends the
 * benchmark.
 */
import { DEMO_PASSWORD } from "../../server/seed/demo";
import { GENERATED_USER } from "../../server/seed/generated";
import { startServer } from "../../server/start";
import type { BenchRow } from "../bench";

/**
 * With three requests for a channel, these make 15. Together with 17 pictures and the 18 requests
 * before them, a sign-in comes to 50, if there are enough people and channels.
 */
const OPENED_CHANNELS = 5;
const AVATARS = 17;

interface Team {
  id: string;
}

interface Channel {
  id: string;
  team_id: string;
}

/** A sign-in against the demo server, request by request as the app makes them. */
export async function benchServer(): Promise<BenchRow[]> {
  const server = await startServer({ port: 0, seed: "large" });
  let token = "";
  let count = 0;
  let slowest = 0;

  // Sends a POST if there is a body and a GET otherwise.
  async function request(path: string, body?: unknown): Promise<Response> {
    const start = performance.now();
    const response = await fetch(`${server.url}/api/v4${path}`, {
      method: body === undefined ? "GET" : "POST",
      headers: token ? { Authorization: `BEARER ${token}` } : {},
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    if (!response.ok) {
      throw new Error(`${path} answered ${response.status}`);
    }
    // Reading the body to its end makes the transfer part of the measured time. It is used up by
    // that, so callers get a new response with the same bytes; the headers go along because the
    // token of the login is read from them.
    const content = await response.arrayBuffer();
    count += 1;
    slowest = Math.max(slowest, performance.now() - start);
    return new Response(content, { headers: response.headers });
  }
  const read = async <Body>(path: string): Promise<Body> => (await request(path)).json();
  const together = (paths: string[]) => Promise.all(paths.map((path) => request(path)));

  async function openChannel({ id }: Channel): Promise<void> {
    await Promise.all([
      request(`/channels/${id}/posts?page=0&per_page=60`),
      request("/channels/members/me/view", { channel_id: id }),
      request(`/channels/${id}/stats`),
    ]);
  }

  const start = performance.now();
  await request("/system/ping");
  await request("/config/client?format=old");
  const login = await request("/users/login", { login_id: GENERATED_USER, password: DEMO_PASSWORD });
  // Set before the next request goes out: `request` reads this variable at each call, so
  // everything from here on is sent as the signed-in user.
  token = login.headers.get("Token") ?? "";
  const me: { id: string } = await login.json();
  await together(["/users/me/teams/members", "/users/me/teams/unread"]);
  // The team has to be known before the channels can be asked for, as its id is in their path.
  const [[team]] = await Promise.all([
    read<Team[]>("/users/me/teams"),
    together(["/users/me/preferences", "/config/client?format=old", "/users/me/teams/apps"]),
  ]);
  await request("/roles/names", ["system_user", "team_user", "channel_user"]);
  const [channels] = await Promise.all([
    read<Channel[]>(`/users/me/teams/${team?.id}/channels`),
    request(`/users/me/teams/${team?.id}/channels/members`),
  ]);
  const people = await read<{ id: string }[]>("/users?page=0&per_page=100");
  const ids = people.map((person) => person.id);
  await Promise.all([
    request("/users/ids", ids),
    request("/users/status/ids", ids),
    request(`/teams/${team?.id}/members/ids`, ids),
    request(`/users/${me.id}/sessions`),
    request("/system/ping"),
  ]);
  await together(ids.slice(0, AVATARS).map((id) => `/users/${id}/image`));
  // Channels without a team are left out. The rest are opened one after the other, as by somebody
  // who clicks through them, and only the three requests within a channel overlap.
  for (const channel of channels.filter((each) => each.team_id !== "").slice(0, OPENED_CHANNELS)) {
    await openChannel(channel);
  }
  const total = performance.now() - start;
  await server.close();

  return [
    {
      name: `${count} requests of a sign-in, ${channels.length} channels`,
      value: total,
      unit: "ms",
      goal: 1000,
    },
    { name: "slowest of them", value: slowest, unit: "ms" },
  ];
}
