/*
 * Answers the calls that Expo's packages make to the system, with files in the device's folder and
 * state kept on the device. createExpoModules returns one object keyed by module name, which the
 * app's context exposes to the script. What must outlast an app lives on the device; emitters and
 * the table of downloads are made anew at each call. Events go the other way: network and tray get
 * callbacks that emit on the module objects to which the script listens.
 */
import { randomBytes, randomUUID } from "node:crypto";
import { EventEmitter } from "node:events";
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from "node:fs/promises";
import { dirname } from "node:path";
import { fileURLToPath } from "node:url";
import type { Device, NotificationAction, NotificationContent } from "./device";

const FILE = "file://";
/** By which other apps are let into a single file. */
const CONTENT = "content://files";

/** The base of what the system hands to a package and what tells of events. */
export class Emitter {
  /**
   * Node's emitter calls listeners synchronously and in the order they were added, so emit returns
   * after they have all run.
   */
  readonly #events = new EventEmitter();

  addListener(name: string, listener: (...args: unknown[]) => void) {
    this.#events.on(name, listener);
    return { remove: () => this.#events.off(name, listener) };
  }

  emit(name: string, ...args: unknown[]): void {
    this.#events.emit(name, ...args);
  }
}

/**
 * Copies the functions onto a fresh Emitter, so that one object both answers calls and takes
 * listeners.
 */
const tellsEvents = <Functions extends object>(functions: Functions) =>
  Object.assign(new Emitter(), { __expo_module_name__: "module" }, functions);

interface RequestInit {
  method: string;
  headers: [name: string, value: string][];
  credentials: "include" | "omit";
  redirect: "follow" | "manual";
}

/**
 * The classes are made per device, because the script constructs them itself and passes no device;
 * they find the network through this closure.
 */
function createFetch({ network }: Device) {
  class NativeResponse extends Emitter {
    status = -1;
    url = "";
    _rawHeaders: readonly (readonly [name: string, value: string])[] = [];
    /** Android says so of an answer that is a redirect itself, and never of one that it was led to. */
    redirected = false;
    content: Buffer = Buffer.alloc(0);

    async text(): Promise<string> {
      return this.content.toString();
    }
  }

  class NativeRequest extends Emitter {
    /**
     * Belongs to a single request, so cancelling one leaves the others running.
     */
    readonly #abort = new AbortController();
    readonly #response: NativeResponse;

    constructor(response: NativeResponse) {
      super();
      this.#response = response;
    }

    /**
     * Resolves to nothing: the answer is written into the response given to the constructor, which
     * is therefore complete only once this has resolved. If the exchange rejects, the response
     * keeps its status of -1.
     */
    async start(url: string, { method, headers, credentials, redirect }: RequestInit, body?: Uint8Array) {
      const answer = await network.exchange({
        url,
        method,
        headers,
        body,
        followsRedirects: redirect === "follow",
        sendsCookies: credentials === "include",
        signal: this.#abort.signal,
      });
      this.#response.status = answer.status;
      this.#response.url = answer.url;
      this.#response._rawHeaders = answer.headers;
      this.#response.content = answer.body;
    }

    cancel(): void {
      this.#abort.abort();
    }
  }

  return { NativeRequest, NativeResponse };
}

function createFileSystem({ folder, network }: Device) {
  // Lets a cancel find the running download by the uuid that the script chose; an unknown uuid is
  // ignored.
  const downloads = new Map<string, AbortController>();
  const fileSystem = tellsEvents({
    documentDirectory: `${folder}/files/`,
    cacheDirectory: `${folder}/cache/`,
    async getInfoAsync(uri: string) {
      // Any failure of stat counts as a missing file, so the script gets exists: false and no size
      // instead of a rejection.
      const found = await stat(fileURLToPath(uri)).catch(() => undefined);
      return {
        exists: found !== undefined,
        isDirectory: found?.isDirectory() ?? false,
        uri,
        size: found?.size,
      };
    },
    readDirectoryAsync: (uri: string) => readdir(fileURLToPath(uri)),
    async makeDirectoryAsync(uri: string, { intermediates }: { intermediates: boolean }) {
      await mkdir(fileURLToPath(uri), { recursive: intermediates });
    },
    // Folders go with all they contain. A missing path is an error unless the caller asked for
    // idempotent.
    deleteAsync: (uri: string, { idempotent }: { idempotent: boolean }) =>
      rm(fileURLToPath(uri), { recursive: true, force: idempotent }),
    moveAsync: ({ from, to }: { from: string; to: string }) => rename(fileURLToPath(from), fileURLToPath(to)),
    readAsStringAsync: (uri: string) => readFile(fileURLToPath(uri), "utf8"),
    writeAsStringAsync: (uri: string, text: string) => writeFile(fileURLToPath(uri), text),
    async getContentUriAsync(uri: string) {
      // Rejects when the folder is missing. The file itself is not checked and may not exist yet.
      await stat(dirname(fileURLToPath(uri)));
      return uri.replace(FILE, CONTENT);
    },
    async downloadResumableStartAsync(
      url: string,
      uri: string,
      uuid: string,
      { headers = {} }: { headers?: Record<string, string> },
    ) {
      const abort = new AbortController();
      downloads.set(uuid, abort);
      const answer = await network.exchange({ url, headers: Object.entries(headers), signal: abort.signal });
      await writeFile(fileURLToPath(uri), answer.body);
      const { length } = answer.body;
      // The body arrives whole, so there is one event after the file is written, with equal
      // counts: 2048 of 2048 for a body of that size.
      fileSystem.emit("expo-file-system.downloadProgress", {
        uuid,
        data: { totalBytesWritten: length, totalBytesExpectedToWrite: length },
      });
      return { uri, status: answer.status, headers: Object.fromEntries(answer.headers) };
    },
    networkTaskCancelAsync: async (uuid: string) => downloads.get(uuid)?.abort(),
  });
  return fileSystem;
}

const GRANTED = { status: "granted", granted: true, canAskAgain: true, expires: "never" };

function createNotifications(device: Device) {
  const { tray } = device;
  const emitter = tellsEvents({ getLastNotificationResponse: () => tray.response ?? null });
  // From here on the tray's events reach this app's listeners. The tray has room for one receiver,
  // so a newer app takes the place of an older one.
  tray.tell = (event, payload) => emitter.emit(event, payload);
  return {
    ExpoBadgeModule: { setBadgeCountAsync: async () => true },
    ExpoNotificationCategoriesModule: {
      // Here and below, void makes the promise resolve to undefined rather than to what the map's
      // method returns.
      setNotificationCategoryAsync: async (name: string, actions: NotificationAction[]) =>
        void tray.categories.set(name, actions),
    },
    ExpoNotificationChannelManager: {
      setNotificationChannelAsync: async (id: string, { name }: { name: string }) =>
        void tray.channels.set(id, name),
    },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: async () => GRANTED,
      requestPermissionsAsync: async () => GRANTED,
    },
    ExpoNotificationPresenter: {
      getPresentedNotificationsAsync: async () => [...tray.shown.values()],
      dismissNotificationAsync: async (identifier: string) => void tray.shown.delete(identifier),
    },
    ExpoNotificationScheduler: {
      async scheduleNotificationAsync(
        identifier: string,
        content: NotificationContent,
        trigger: object | null,
      ) {
        // No trigger means at once. With a trigger nothing is shown, and the caller merely gets
        // its identifier back.
        if (trigger === null) {
          const notification = tray.describe(identifier, content);
          tray.show(notification);
          // The tray shows the notification either way; the app hears of its arrival only while it
          // is in front.
          if (device.isInFront) {
            tray.tell("onDidReceiveNotification", notification);
          }
        }
        return identifier;
      },
      cancelAllScheduledNotificationsAsync: async () => {},
    },
    ExpoNotificationsEmitter: emitter,
    ExpoNotificationsHandlerModule: tellsEvents({}),
    ExpoPushTokenManager: tellsEvents({ getDevicePushTokenAsync: async () => "token" }),
  };
}

/** The camera is an app of its own, which is told where to put its picture. */
async function openCamera(device: Device) {
  const uri = `${device.folder}/cache/ImagePicker/${randomUUID()}.jpeg`;
  const path = fileURLToPath(uri);
  await mkdir(dirname(path), { recursive: true });
  // Makes an empty file, so that the path exists before there is a picture.
  await writeFile(path, "");
  // Stays pending until somebody calls device.camera.tell, which should happen after the picture
  // has been written to path.
  return new Promise((resolve) => {
    const tell = () => resolve({ canceled: false, assets: [{ uri, mimeType: "image/jpeg" }] });
    device.camera = { path, tell };
  });
}

/** Of a film that stands still. */
class VideoPlayer extends Emitter {
  duration = 5;
  currentTime = 0;

  constructor() {
    super();
    // Put off until the constructor has returned, as nobody can listen to the player before that.
    setImmediate(() => this.emit("statusChange", { status: "readyToPlay" }));
  }

  play() {}
  pause() {}
  release() {}
}

/** What Expo's packages call in the system, by the names that they ask for. */
export function createExpoModules(device: Device) {
  const { keys, network, picked, shared, opened } = device;
  // Asks the network anew at each call, so that both the query and the event report the state of
  // that moment.
  const networkState = () => ({
    type: network.isOn() ? "WIFI" : "NONE",
    isConnected: network.isOn(),
    isInternetReachable: network.isOn(),
  });
  const expoNetwork = tellsEvents({ getNetworkStateAsync: async () => networkState() });
  network.onChange(() => expoNetwork.emit("onNetworkStateChanged", networkState()));
  const pick = async () => {
    // Uses up one file for each request. With a single file in picked, the first request gets it
    // and the second counts as canceled, with null for assets.
    const assets = picked.splice(0, 1);
    return { canceled: assets.length === 0, assets: assets.length === 0 ? null : assets };
  };
  return {
    ...createNotifications(device),
    CookieStore: { read: network.readCookies },
    ExpoApplication: {
      applicationId: "com.corvane.velmora",
      nativeApplicationVersion: "1.0.0",
      nativeBuildVersion: "1",
      androidId: "phone",
    },
    ExpoAsset: {},
    ExpoClipboard: tellsEvents({}),
    ExpoCrypto: { getRandomValues: (bytes: Uint8Array) => void bytes.set(randomBytes(bytes.length)) },
    ExpoCryptoAES: { EncryptionKey: Emitter, SealedData: Emitter },
    ExpoDevice: {
      deviceType: 1,
      isDevice: true,
      modelName: "Phone",
      osName: "Android",
      osVersion: "15",
      platformApiLevel: 35,
      isRootedExperimentalAsync: async () => false,
    },
    ExpoDocumentPicker: { getDocumentAsync: pick },
    ExpoFetchModule: createFetch(device),
    ExpoFontLoader: { getLoadedFonts: () => [], isLoaded: () => true, loadAsync: async () => {} },
    ExpoIntentLauncher: {
      // The file is read before the entry is added, so a missing file rejects and leaves opened as
      // it was.
      async startActivity(action: string, { data, type }: { data: string; type: string }) {
        opened.push({
          action,
          type,
          content: await readFile(fileURLToPath(data.replace(CONTENT, FILE)), "utf8"),
        });
        return { resultCode: 0 };
      },
    },
    ExpoLocalAuthentication: { getEnrolledLevelAsync: async () => 0 },
    ExpoLocalization: tellsEvents({
      // Read at the time of the call, so a change of the device's language shows at the next
      // query.
      getLocales: () => [{ languageTag: device.language, regionCode: "GB" }],
      getCalendars: () => [],
    }),
    ExpoNetwork: expoNetwork,
    ExpoSecureStore: {
      // A missing key gives null, not undefined.
      getValueWithKeyAsync: async (key: string) => keys.get(key) ?? null,
      // The value comes before the key here, unlike in Map.set; swapping them would still compile,
      // as both are strings.
      setValueWithKeyAsync: async (value: string, key: string) => void keys.set(key, value),
      deleteValueWithKeyAsync: async (key: string) => void keys.delete(key),
    },
    ExpoSharing: {
      // Leaves out contentUri and contentMimeType, which come with the resolved payloads below.
      getSharedPayloads: () =>
        shared.map(({ value, shareType, mimeType }) => ({ value, shareType, mimeType })),
      getResolvedSharedPayloadsAsync: async () => shared,
      // Empties the array in place, since the device and this closure must go on sharing the same
      // one.
      clearSharedPayloads: () => void shared.splice(0),
    },
    ExpoVideo: { VideoPlayer },
    ExponentConstants: { manifest: {} },
    ExponentFileSystem: createFileSystem(device),
    ExponentImagePicker: {
      launchImageLibraryAsync: pick,
      launchCameraAsync: () => openCamera(device),
      getCameraPermissionsAsync: async () => device.cameraPermission.read(),
      requestCameraPermissionsAsync: async () => device.cameraPermission.ask(),
    },
  };
}
