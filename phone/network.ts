/*
 * Carries the app's requests and web sockets to a server on this machine and can cut them all at
 * once. An exchange passes through ask once for each hop of a redirect, and the hops share one
 * cookie jar. Each running request or socket leaves a function in underWay that ends it; switch
 * and hangUp call these. While the network is off, new attempts are still begun and then cut, so
 * the app meets a failure rather than silence.
 */
import { once } from "node:events";
import * as http from "node:http";
import * as https from "node:https";
import { setTimeout as sleep } from "node:timers/promises";
import WebSocket from "ws";

type Headers = readonly (readonly [name: string, value: string])[];

interface Exchange {
  url: string;
  method?: string;
  headers?: Headers;
  body?: Uint8Array;
  followsRedirects?: boolean;
  sendsCookies?: boolean;
  signal?: AbortSignal;
}

interface Answer {
  /** The address that answered in the end. */
  url: string;
  status: number;
  headers: Headers;
  body: Buffer;
}

/** How an app on Android's emulator reaches the machine that it runs on. */
const OWN_MACHINE = "10.0.2.2:8065";

/**
 * Node lists names and values in turn, so ["A", "1", "B", "2"] becomes [["A", "1"], ["B", "2"]].
 * Repeated names stay apart, which keepCookies needs for several Set-Cookie headers.
 */
const pairsOf = ({ rawHeaders }: http.IncomingMessage): Headers =>
  rawHeaders.flatMap((name, index) =>
    index % 2 === 0 ? [[name, rawHeaders[index + 1] ?? ""] as const] : [],
  );

/** The phone's way to the chat server, which the test can take away. */
export function createNetwork(server: { port: number }) {
  const cookies = new Map<string, string>();
  const writeCookies = () => [...cookies].map((pair) => pair.join("=")).join("; ");
  const listeners = new Set<() => void>();
  const underWay = new Set<() => void>();
  let asked = 0;
  let isOn = true;

  const reach = (url: string): URL => {
    const address = new URL(url);
    if (address.host === OWN_MACHINE) {
      address.host = `127.0.0.1:${server.port}`;
    }
    return address;
  };

  const keepCookies = (headers: Headers) => {
    for (const [name, value] of headers) {
      const [, key, text = ""] =
        (name.toLowerCase() === "set-cookie" && /^([^=]+)=([^;]*)/.exec(value)) || [];
      if (key) {
        // Deleted first, so that an empty value or Max-Age=0 leaves no cookie: after "a=1;
        // Path=/", the header "a=; Path=/" takes a away.
        cookies.delete(key);
        if (text && !/max-age=0\b/i.test(value)) {
          cookies.set(key, text);
        }
      }
    }
  };

  async function ask(exchange: Exchange): Promise<Answer> {
    const { url, method = "GET", headers = [], body, sendsCookies = true, signal } = exchange;
    const { request } = url.startsWith("https:") ? https : http;
    const sent = request(reach(url), { method, signal });
    // What the app says of itself goes with the address that it knows.
    sent.setHeader("Host", new URL(url).host);
    for (const [name, value] of headers) {
      sent.setHeader(name, value);
    }
    if (sendsCookies && cookies.size > 0) {
      sent.setHeader("Cookie", writeCookies());
    }
    const cut = () => sent.destroy(new Error("The network is gone"));
    underWay.add(cut);
    asked += 1;
    try {
      // The cut comes before the wait below, yet its error isn't lost: Node emits it in a later
      // turn, when once is listening and turns it into a rejection.
      if (!isOn) {
        cut();
      }
      sent.end(body);
      const [answer] = (await once(sent, "response")) as [http.IncomingMessage];
      const chunks: Buffer[] = [];
      for await (const chunk of answer) {
        chunks.push(chunk);
      }
      // Kept before exchange follows a redirect, so a cookie that comes with the redirect goes
      // along on the next hop.
      keepCookies(pairsOf(answer));
      return { url, status: answer.statusCode ?? 0, headers: pairsOf(answer), body: Buffer.concat(chunks) };
    } finally {
      // Needed after a failure too, or isBusy would stay true for good.
      asked -= 1;
      underWay.delete(cut);
    }
  }

  // Here asked is the request, not the counter. A relative Location is resolved against the
  // address just asked, so "/b" in the answer to "/x/a" leads to "/b" on the same host. Method,
  // body and headers are sent again on each hop.
  async function exchange(asked: Exchange): Promise<Answer> {
    const answer = await ask(asked);
    const place = answer.headers.find(([name]) => name.toLowerCase() === "location")?.[1];
    return place && answer.status < 400 && asked.followsRedirects !== false
      ? exchange({ ...asked, url: new URL(place, asked.url).href })
      : answer;
  }

  function connect(url: string, protocols: string[], headers: Record<string, string>): WebSocket {
    const socket = new WebSocket(reach(url), protocols, { headers: { Host: new URL(url).host, ...headers } });
    const cut = () => socket.terminate();
    underWay.add(cut);
    socket.on("close", () => underWay.delete(cut));
    if (!isOn) {
      // Put off by a turn, so that the caller can add its listeners before the socket ends.
      void sleep(0).then(cut);
    }
    return socket;
  }

  function cutAll(): void {
    for (const cut of [...underWay]) {
      cut();
    }
  }

  return {
    exchange,
    connect,
    isOn: () => isOn,
    /** Whether the app waits for an answer. */
    isBusy: () => asked > 0,
    readCookies: writeCookies,
    forgetCookies: () => cookies.clear(),
    onChange: (listener: () => void) => listeners.add(listener),
    /** After a sleep, the last that an app hears can be about the network that the phone has left. */
    switch(on: boolean, isTold = true) {
      isOn = on;
      if (!on) {
        cutAll();
      }
      if (isTold) {
        for (const listener of listeners) {
          listener();
        }
      }
    },
    /** What the system does for a process that has ended. */
    hangUp() {
      // Cookies and isOn stay as they are, so the next process finds them.
      cutAll();
      listeners.clear();
    },
  };
}
