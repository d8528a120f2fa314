/*
 * Answers, by module name, the calls that the toolkit and packages make into the system. Results
 * go back as events through emit, by callback or as a promise, depending on what the caller
 * expects. Requests, sockets, downloads and the measuring of remote pictures pass through the
 * device's network, so they fail while that is off. Storage, opened links and the launch address
 * live on the device and outlast the modules made here. Calls that need no real work are left to
 * obeys.
 */
import { copyFile, readFile, stat, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { imageSize } from "image-size";
import type { Timers } from "./clock";
import type { Device } from "./device";
import { isMirrored } from "./project";
import type { Screen } from "./screen";

type Emit = (event: string, payload: unknown) => void;
type Pair = [key: string, value: string];

interface FormPart {
  headers: Pair[];
  string?: string;
  uri?: string;
}

interface RequestData {
  string?: string;
  formData?: FormPart[];
}

const BOUNDARY = "phone-form";

/**
 * Without form data, the string goes out as it is and no header is added; a missing string means
 * no body. A form part with a uri sends that file's bytes, else its string. One part with the
 * header "A: b" and the string "hi" becomes "--phone-form\r\nA:
 * b\r\n\r\nhi\r\n--phone-form--\r\n".
 */
async function writeBody({ string, formData }: RequestData): Promise<{ body?: Buffer; headers: Pair[] }> {
  if (!formData) {
    return { body: string === undefined ? undefined : Buffer.from(string), headers: [] };
  }
  const pieces: (string | Buffer)[] = [];
  for (const { headers, string: text = "", uri } of formData) {
    const lines = headers.map((header) => `${header.join(": ")}\r\n`);
    pieces.push(
      `--${BOUNDARY}\r\n`,
      ...lines,
      "\r\n",
      uri ? await readFile(fileURLToPath(uri)) : text,
      "\r\n",
    );
  }
  pieces.push(`--${BOUNDARY}--\r\n`);
  return {
    body: Buffer.concat(pieces.map((piece) => Buffer.from(piece))),
    headers: [["Content-Type", `multipart/form-data; boundary=${BOUNDARY}`]],
  };
}

/**
 * The id links a request with its events, since sendRequest itself hands back no answer. A request
 * that succeeds emits sent, response, data and complete, in this order. If anything throws, such
 * as a missing file, a cut connection or an abort, the complete event carries the error's text
 * instead of null.
 */
function createRequests({ network }: Device, emit: Emit) {
  const running = new Map<number, AbortController>();
  return {
    async sendRequest(method: string, url: string, id: number, headers: Pair[], data: RequestData) {
      const abort = new AbortController();
      running.set(id, abort);
      try {
        const { body, headers: own } = await writeBody(data);
        const answer = await network.exchange({
          url,
          method,
          headers: [...headers, ...own],
          body,
          signal: abort.signal,
        });
        emit("didSendNetworkData", [id, body?.length ?? 0, body?.length ?? 0]);
        // The status goes out before the data. Of several headers with the same name, the object
        // keeps just the last.
        emit("didReceiveNetworkResponse", [
          id,
          answer.status,
          Object.fromEntries(answer.headers),
          answer.url,
        ]);
        emit("didReceiveNetworkData", [id, String(answer.body)]);
        emit("didCompleteNetworkResponse", [id, null]);
      } catch (error) {
        emit("didCompleteNetworkResponse", [id, String(error)]);
      }
    },
    abortRequest: (id: number) => running.get(id)?.abort(),
    clearCookies(done: (cleared: boolean) => void) {
      network.forgetCookies();
      done(true);
    },
  };
}

/**
 * Sockets are kept by the app's id, and send or close with an unknown id does nothing. The
 * listeners must be added in the same turn as connect, because a network that is off ends the
 * socket a turn later. A failed connection is told twice: websocketFailed, then websocketClosed.
 */
function createSockets({ network }: Device, emit: Emit) {
  const open = new Map<number, ReturnType<typeof network.connect>>();
  return {
    connect(
      url: string,
      protocols: string[] | null,
      options: { headers: Record<string, string> },
      id: number,
    ) {
      const socket = network.connect(url, protocols ?? [], options.headers);
      open.set(id, socket);
      socket.on("open", () => emit("websocketOpen", { id, protocol: socket.protocol }));
      socket.on("message", (data) => emit("websocketMessage", { id, type: "text", data: String(data) }));
      socket.on("close", (code, reason) => emit("websocketClosed", { id, code, reason: String(reason) }));
      socket.on("error", ({ message }) => emit("websocketFailed", { id, message }));
    },
    send: (text: string, id: number) => open.get(id)?.send(text),
    close: (code: number, reason: string, id: number) => open.get(id)?.close(code, reason),
  };
}

/** Answers by callback, as older packages want it. */
const createStorage = ({ values }: Device) => ({
  // The callbacks in this storage run before the method returns, and their error is null
  // throughout.
  getAllKeys: (answer: (error: null, keys: string[]) => void) => answer(null, [...values.keys()]),
  // The answer has one pair for each key, in the order asked, with null for a missing one: if only
  // "a" is stored, as "1", the keys "a" and "b" give [["a", "1"], ["b", null]].
  multiGet(keys: string[], answer: (error: null, pairs: [string, string | null][]) => void) {
    answer(
      null,
      keys.map((key) => [key, values.get(key) ?? null]),
    );
  },
  multiSet(pairs: Pair[], answer: (error: null) => void) {
    for (const [key, value] of pairs) {
      values.set(key, value);
    }
    answer(null);
  },
  multiRemove(keys: string[], answer: (error: null) => void) {
    for (const key of keys) {
      values.delete(key);
    }
    answer(null);
  },
});

interface DownloadOptions {
  addAndroidDownloads: { path: string };
}

/** The folder of the person's own downloads, and the system's service that fetches files into it. */
function createDownloads({ root, network }: Device) {
  const folder = join(root, "Download");
  return {
    getConstants: () => ({ LegacyDownloadDir: folder }),
    copyToMediaStore: ({ name }: { name: string }, _collection: string, path: string) =>
      copyFile(path, join(folder, name)),
    async fetchBlob(
      { addAndroidDownloads: { path } }: DownloadOptions,
      _task: string,
      method: string,
      url: string,
      headers: Record<string, string>,
      _body: unknown,
      answer: (error: string | null, type?: string, path?: string) => void,
    ) {
      // Failures reach the app through the callback's first argument; the promise itself doesn't
      // reject for them.
      try {
        const { body } = await network.exchange({ url, method, headers: Object.entries(headers) });
        // The service takes an address, and the package looks for the file by the path.
        await writeFile(fileURLToPath(`file://${path}`), body);
        // Fails if the address led to another file than the path names. For "/x/a%20b" the address
        // is decoded and the file written as "/x/a b", so the app gets an error, although the
        // download went through.
        await stat(path);
        answer(null, "path", path);
      } catch (error) {
        answer(String(error));
      }
    },
    addListener() {},
    removeListeners() {},
  };
}

/** A part of the system that only obeys. */
const obeys = (constants: object, functions: object = {}): object =>
  new Proxy(
    { getConstants: () => constants, ...functions },
    {
      // What was passed in wins; any other name yields a function whose promise resolves to
      // undefined. It never calls a callback, so a function whose callback or result the app waits
      // for must be given in functions, as startAnimatingNode is.
      get: (known, name) => Reflect.get(known, name) ?? (async () => {}),
    },
  );

type EndAnimation = (result: { finished: boolean }) => void;

/** How long a sheet slides away. */
const SHEET_MS = 200;

/** What the toolkit itself and older packages call in the system, by the names that they ask for. */
export function createReactNativeModules(device: Device, screen: Screen, emit: Emit, timers: Timers) {
  // Resolves only after the sheet is closed, so code that awaits it finds the sheet gone. The wait
  // runs on the timers handed in, not on Node's own.
  const dismissSheet = (tag: number) =>
    new Promise<void>((resolve) => {
      const end = () => {
        screen.closeSheet(tag);
        resolve();
      };
      timers.setTimeout(end, SHEET_MS);
    });
  // Serves both getSize and getSizeWithHeaders; the former just leaves the headers empty. A
  // picture on the phone is read from disk and so can be measured without a network.
  const measurePicture = async (uri: string, headers: Record<string, string> = {}) => {
    const content = uri.startsWith("file:")
      ? await readFile(fileURLToPath(uri))
      : (await device.network.exchange({ url: uri, headers: Object.entries(headers) })).body;
    return imageSize(content);
  };
  const size = { ...screen.size, scale: 1, fontScale: 1, densityDpi: 160 };
  return {
    AccessibilityInfo: {
      // Nothing to wait for while screens slide in.
      isReduceMotionEnabled: (answer: (isOn: boolean) => void) => answer(true),
      isTouchExplorationEnabled: (answer: (isOn: boolean) => void) => answer(false),
    },
    AppState: {
      // Read when asked. The phone sets isInFront before it starts the app, so a process started
      // by opening the app begins as "active".
      getConstants: () => ({ initialAppState: device.isInFront ? "active" : "background" }),
      getCurrentAppState() {},
    },
    DeviceInfo: {
      getConstants: () => ({ Dimensions: { windowPhysicalPixels: size, screenPhysicalPixels: size } }),
    },
    DeviceEventManager: obeys({}),
    ExceptionsManager: obeys({}),
    FileReaderModule: obeys({}),
    I18nManager: obeys({ isRTL: isMirrored(device.language) }),
    ImageLoader: obeys({}, { getSize: measurePicture, getSizeWithHeaders: measurePicture }),
    IntentAndroid: {
      // Null when the app was opened by its icon rather than by a link or a share.
      getInitialURL: async () => device.launchUrl,
      canOpenURL: async () => true,
      openURL: async (url: string) => void device.opened.push({ action: "open", type: "", content: url }),
    },
    KeyboardObserver: obeys({}),
    ModalManager: obeys({}),
    NativeAnimatedModule: obeys(
      {},
      {
        // Skips the course and reports the end at once, so whatever the app does after an
        // animation follows without any time passing.
        startAnimatingNode: (_id: number, _node: number, _course: object, end: EndAnimation) =>
          end({ finished: true }),
      },
    ),
    NativeDOMCxx: {
      linkRootNode: (rootTag: number, handle: unknown) => ({ tag: rootTag, handle }),
      measure: screen.manager.measure,
      measureInWindow: screen.manager.measureInWindow,
      setNativeProps() {},
    },
    NativeMicrotasksCxx: { queueMicrotask },
    NativeReactNativeFeatureFlagsCxx: new Proxy({}, { get: () => () => false }),
    Networking: createRequests(device, emit),
    PlatformConstants: {
      getConstants: () => ({
        Version: 35,
        Release: "15",
        Model: "Phone",
        uiMode: "normal",
        isTesting: true,
        reactNativeVersion: { major: 0, minor: 86, patch: 0 },
      }),
    },
    ReactNativeBlobUtil: createDownloads(device),
    RNCAsyncStorage: createStorage(device),
    RNCSafeAreaContext: obeys({
      initialWindowMetrics: {
        insets: { top: 24, right: 0, bottom: 48, left: 0 },
        frame: { x: 0, y: 0, ...screen.size },
      },
    }),
    RNCWebViewModule: obeys({}),
    SoundManager: obeys({}),
    SourceCode: { getConstants: () => ({ scriptURL: "assets://index.android.bundle" }) },
    StatusBarManager: obeys({ HEIGHT: 24, DEFAULT_BACKGROUND_COLOR: 0 }),
    TrueSheetModule: obeys({}, { dismissByRef: dismissSheet }),
    WebSocketModule: createSockets(device, emit),
  };
}
