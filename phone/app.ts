/*
 * Runs the bundled Android script in a Node vm context whose globals play the part of the system.
 * startApp builds a screen, timers and native modules from the device, prepares the context's own
 * globals, runs the bundle, and then hooks the script's error handler and opens a first window.
 * Errors from the screen, the log and that handler gather in device.errors. The returned object
 * opens and closes windows and ends the process, while the device outlives it and can serve a
 * later start.
 */
import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { createContext, Script } from "node:vm";
import { BUNDLE } from "./build";
import type { Device } from "./device";
import type {} from "./entry";
import { createExpoModules, Emitter } from "./expo_modules";
import { isMirrored } from "./project";
import { createReactNativeModules } from "./react_native_modules";
import { createScreen } from "./screen";

const ERROR = 3;

/** The engine on a phone lacks some of what the one here has, and goes by the phone's clock. */
const PREPARE = new Script(`
  globalThis.global = globalThis;
  globalThis.Date = class extends Date {
    constructor(...given) {
      super(...(given.length > 0 ? given : [readClock()]));
    }
    static now = readClock;
  };
  for (const name of ["DisplayNames", "ListFormat", "Locale", "PluralRules", "RelativeTimeFormat", "Segmenter"]) {
    delete Intl[name];
  }
`);

interface CallableModules {
  AppRegistry: { runApplication(name: string, start: { rootTag: number; initialProps: object }): void };
  RCTDeviceEventEmitter: { emit(event: string, payload: unknown): void };
}

/**
 * Read and compiled at the first start and kept, so later starts run the same script in a fresh
 * context and do not see a bundle that was rebuilt meanwhile.
 */
let script: Script | undefined;

/** Runs the app's script for Android as the system does, in a process of its own. */
export function startApp(device: Device) {
  const { end, ...timers } = device.clock.createTimers();
  const { errors } = device;
  const screen = createScreen(isMirrored(device.language), (error) => errors.push(error));
  const callable = new Map<string, () => unknown>();
  // The finder is looked up at the time of the call, because the script registers its modules
  // while it runs. For a name not registered this gives undefined, and using the result throws.
  const call = <Name extends keyof CallableModules>(name: Name) =>
    callable.get(name)?.() as CallableModules[Name];
  const tell = (event: string, payload: unknown) => call("RCTDeviceEventEmitter").emit(event, payload);
  const reactNativeModules: Record<string, unknown> = createReactNativeModules(device, screen, tell, timers);
  const context = createContext({
    ...timers,
    readClock: device.clock.now,
    queueMicrotask,
    TextEncoder,
    nativeFabricUIManager: screen.manager,
    nativeLoggingHook: (text: string, level: number) => level >= ERROR && errors.push(text.slice(0, 500)),
    nativeModuleProxy: {},
    __turboModuleProxy: (name: string) => reactNativeModules[name],
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, find: () => unknown) => callable.set(name, find),
    expo: {
      EventEmitter: Emitter,
      NativeModule: Emitter,
      SharedObject: Emitter,
      SharedRef: Emitter,
      uuidv4: randomUUID,
      modules: createExpoModules(device),
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    },
  });
  // Has to run before the bundle, whose top-level code may already read Date or Intl.
  PREPARE.runInContext(context);
  script ??= new Script(readFileSync(BUNDLE, "utf8"), { filename: BUNDLE });
  script.runInContext(context);
  const { ErrorUtils } = context;
  // Kept so that an error is recorded first and then still goes through the handler that the
  // script had set itself.
  const handleError = ErrorUtils.getGlobalHandler();
  ErrorUtils.setGlobalHandler((error: Error, isFatal: boolean) => {
    errors.push(String(error.stack).slice(0, 1000));
    handleError(error, isFatal);
  });
  let rootTag = 1;
  let hasWindow = false;
  const openWindow = () => {
    if (!hasWindow) {
      call("AppRegistry").runApplication("main", { rootTag, initialProps: {} });
      hasWindow = true;
    }
  };
  openWindow();
  return {
    screen,
    tell,
    showScreen: context.showScreen as typeof globalThis.showScreen,
    openWindow,
    /** The script runs on without it. */
    closeWindow() {
      context.RN$stopSurface(rootTag);
      // Another window needs another tag: 1, then 11, then 21.
      rootTag += 10;
      hasWindow = false;
    },
    end() {
      // This is the timers' end from above, not this method. The device lives on, so its tray and
      // camera get empty functions in place of those that lead into the ended app.
      end();
      device.network.hangUp();
      device.tray.tell = () => {};
      if (device.camera) {
        device.camera.tell = () => {};
      }
    },
  };
}

export type App = ReturnType<typeof startApp>;
