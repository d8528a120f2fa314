import { randomUUID } from "node:crypto";
import { writeFileSync } from "node:fs";
import { readdir, readFile, rm } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { pathToFileURL } from "node:url";
import { type App, startApp } from "./app";
import { createDevice, type SharedPayload } from "./device";
import type { WebPage } from "./screen";
import { isDisabled, nameOf, roleOf, type View } from "./view";

const PATIENCE_MS = 20_000;

/** A phone in somebody's hand. */
export function createPhone(server: { port: number }) {
  const device = createDevice(server);
  let app: App | undefined;

  const views = (): View[] => app?.screen.inSight() ?? [];

  /** Whatever the app still has to do for it. */
  async function find(role: string, name: string | RegExp, isToBePressed = false): Promise<View> {
    const end = Date.now() + PATIENCE_MS;
    const fits = (view: View) =>
      roleOf(view) === role &&
      !(isToBePressed && isDisabled(view)) &&
      (typeof name === "string" ? nameOf(view) === name : name.test(nameOf(view)));
    for (;;) {
      const view = views().findLast(fits);
      if (view) {
        return view;
      }
      if (Date.now() > end) {
        const seen = views().flatMap((each) =>
          roleOf(each) ? `${roleOf(each)} "${nameOf(each).slice(0, 60)}"` : [],
        );
        throw new Error(`No ${role} ${name} among:\n${[...new Set(seen)].join("\n")}`);
      }
      await sleep(20);
    }
  }

  function copyToCache(name: string, content: string): string {
    const path = join(device.root, "cache", name);
    writeFileSync(path, content);
    return pathToFileURL(path).href;
  }

  function share(payload: SharedPayload) {
    device.shared.splice(0, device.shared.length, payload);
    device.launchUrl = "corvane://expo-sharing";
    app?.tell("url", { url: device.launchUrl });
    comeToFront(true);
  }

  function start() {
    device.isInFront = true;
    app = startApp(device);
  }

  function comeToFront(isInFront: boolean) {
    device.isInFront = isInFront;
    if (isInFront) {
      app?.openWindow();
    }
    app?.tell("appStateDidChange", { app_state: isInFront ? "active" : "background" });
  }

  function respond(response: { actionIdentifier: string; userText?: string }) {
    const notification = device.tray.last();
    if (!notification) {
      throw new Error("There is no notification.");
    }
    device.tray.shown.delete(notification.request.identifier);
    device.tray.response = { ...response, notification };
    if (app) {
      device.tray.tell("onDidReceiveNotificationResponse", device.tray.response);
    } else {
      start();
    }
    if (response.userText === undefined) {
      comeToFront(true);
    }
  }

  return {
    device,
    errors: () => app?.errors ?? [],
    find,
    start,
    stop() {
      app?.end();
      app = undefined;
    },
    /** With everything on it. */
    async throwAway() {
      app?.end();
      await rm(device.root, { recursive: true, maxRetries: 5 });
    },
    /** Another app opens this one by a link. */
    openLink(url: string) {
      device.launchUrl = url;
      if (app) {
        app.tell("url", { url });
        comeToFront(true);
      } else {
        start();
      }
    },
    goBack: () => app?.screen.closeDialog() || app?.tell("hardwareBackPress", null),
    /** What the person chooses when the app asks for a file. */
    pick(name: string, mimeType: string, content: string) {
      device.picked.push({ uri: copyToCache(randomUUID(), content), name, mimeType, size: content.length });
    },
    /** Another app opens this one with a text, or with a file. */
    shareText: (value: string) => share({ value, shareType: "text", mimeType: "text/plain" }),
    shareFile(name: string, type: string, content: string) {
      // Java's way to write such an address.
      const contentUri = copyToCache(name, content).replace("file://", "file:");
      share({
        value: `content://other/${name}`,
        shareType: "file",
        mimeType: type,
        contentUri,
        contentMimeType: type,
      });
    },
    leave: () => comeToFront(false),
    /** Out of the list of recent apps. The system often keeps the process for a while. */
    swipeAway() {
      comeToFront(false);
      app?.closeWindow();
    },
    /** As a push service sends it; while the app is in front, the system leaves it to the app. */
    receivePush(data: Record<string, string>) {
      const { message: body, categoryId: categoryIdentifier } = data;
      const notification = device.tray.describe(randomUUID(), { body, data, categoryIdentifier });
      if (!device.isInFront) {
        device.tray.show(notification);
      }
      device.tray.tell("onDidReceiveNotification", notification);
    },
    /** Opens the last notification. */
    tapPush: () => respond({ actionIdentifier: "expo.modules.notifications.actions.DEFAULT" }),
    /** Writes into the last notification, if that has a field for it. The system starts the app to hear of it. */
    answerPush(userText: string) {
      const category = device.tray.last()?.request.content.categoryIdentifier ?? "";
      const action = device.tray.categories.get(category)?.find(({ textInput }) => textInput);
      if (!action) {
        throw new Error("There is nothing to write into.");
      }
      respond({ actionIdentifier: action.identifier, userText });
    },
    async readDownloads(): Promise<Buffer[]> {
      const folder = join(device.root, "Download");
      return Promise.all((await readdir(folder)).map((name) => readFile(join(folder, name))));
    },
    /** Whether the app has left this anywhere on the phone. */
    async keeps(text: string): Promise<boolean> {
      const names = await readdir(device.root, { recursive: true });
      const files = await Promise.all(names.map((name) => readFile(join(device.root, name)).catch(() => "")));
      const kept = [...device.values.values(), ...device.keys.values(), ...names, ...files];
      return kept.some((each) => each.includes(text));
    },
    async press(role: string, name: string | RegExp) {
      app?.screen.touch(await find(role, name, true))();
    },
    /** Rests a finger on a text until its menu is there; a list that is drawn anew meanwhile takes no notice. */
    async openMenu(text: string | RegExp) {
      const end = Date.now() + PATIENCE_MS;
      while (Date.now() < end && !views().some((view) => roleOf(view) === "menu")) {
        const lift = app?.screen.touch(await find("text", text));
        device.clock.pass(1000);
        await sleep(100);
        lift?.();
      }
    },
    /** Where somebody's way through the pages in the app has led. */
    async showPage(page: WebPage) {
      app?.screen.showPage(await find("RNCWebView", ""), page);
    },
    /** Over the lower part of the window, which stays as large as it is. */
    showKeyboard(height: number) {
      const { size } = app?.screen ?? { size: { width: 0, height: 0 } };
      const endCoordinates = { screenX: 0, screenY: size.height - height, width: size.width, height };
      app?.tell("keyboardDidShow", { endCoordinates, duration: 0, easing: "keyboard" });
    },
    /** How much of the window lies below a view. */
    async roomBelow(role: string, name: string | RegExp): Promise<number> {
      const { y = 0, height = 0 } = app?.screen.placeOf(await find(role, name)) ?? {};
      return (app?.screen.size.height ?? 0) - y - height;
    },
    async write(field: string | RegExp, text: string) {
      app?.screen.type(await find("textbox", field), text);
    },
  };
}

export type Phone = ReturnType<typeof createPhone>;
