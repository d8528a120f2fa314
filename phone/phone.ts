import { randomUUID } from "node:crypto";
import { writeFileSync } from "node:fs";
import { readdir, readFile, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { fileURLToPath, pathToFileURL } from "node:url";
import { imageSize } from "image-size";
import type { ScreenOptions } from "@/components/navigator/navigator";
import { type App, startApp } from "./app";
import { createDevice } from "./device";
import { createMainActivity, type Intent } from "./main_activity";
import type { WebPage } from "./screen";
import { isDisabled, nameOf, roleOf, type View } from "./view";

const PATIENCE_MS = 20_000;

/** A phone in somebody's hand. */
export function createPhone(server: { port: number }) {
  const device = createDevice(server);
  const activity = createMainActivity(device);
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

  /** By its icon, or by another app that wants something of it. */
  function open(intent?: Intent) {
    device.isInFront = true;
    if (activity.open(intent)) {
      app?.tell("url", { url: device.launchUrl });
    }
    app ??= startApp(device);
    app.openWindow();
    app.tell("appStateDidChange", { app_state: "active" });
  }

  function leave() {
    device.isInFront = false;
    app?.tell("appStateDidChange", { app_state: "background" });
  }

  function respond(response: { actionIdentifier: string; userText?: string }) {
    const notification = device.tray.last();
    if (!notification) {
      throw new Error("There is no notification.");
    }
    // One that has been answered stays until the app takes it away.
    if (response.userText === undefined) {
      device.tray.shown.delete(notification.request.identifier);
    }
    device.tray.response = { ...response, notification };
    device.tray.tell("onDidReceiveNotificationResponse", device.tray.response);
    open();
  }

  return {
    device,
    errors: () => device.errors,
    find,
    /** Instead of all others. Done once the app has asked the server for all that the screen needs. */
    async showScreen(options: ScreenOptions) {
      const shown = app?.showScreen(options);
      device.clock.pass(1000);
      await shown;
      do {
        await sleep(20);
      } while (device.network.isBusy());
    },
    sees: (name: string): boolean => views().some((view) => nameOf(view) === name),
    start: () => open(),
    /** The system needs room. The app stays among the recent ones. */
    stop() {
      app?.end();
      app = undefined;
      activity.close();
      device.shared.splice(0);
      device.tray.response = undefined;
      device.cameraPermission.endWithApp();
    },
    /** With everything on it. */
    async throwAway() {
      app?.end();
      await rm(device.root, { recursive: true, maxRetries: 5 });
    },
    /** With the camera that the app has opened. */
    async takePicture(content: string) {
      const { path = "", tell } = device.camera ?? {};
      await writeFile(path, content);
      tell?.();
    },
    /** Another app opens this one by a link. */
    openLink: (link: string) => open({ link }),
    goBack: () => app?.screen.closeDialog() || app?.tell("hardwareBackPress", null),
    /** What the person chooses when the app asks for a file. */
    pick(name: string, mimeType: string, content: string) {
      device.picked.push({ uri: copyToCache(randomUUID(), content), name, mimeType, size: content.length });
    },
    /** Another app opens this one with a text, or with a file, which may come with a text. */
    shareText: (value: string) => open({ shared: [{ value, shareType: "text", mimeType: "text/plain" }] }),
    shareFile(name: string, type: string, content: string, text?: string) {
      // Java's way to write such an address.
      const contentUri = copyToCache(name, content).replace("file://", "file:");
      const shareType = type.startsWith("text/") ? "text" : "file";
      const described = { shareType, mimeType: type, contentUri, contentMimeType: type } as const;
      const values = [`content://other/${name}`, ...(text ? [`text:${encodeURIComponent(text)}`] : [])];
      open({ shared: values.map((value) => ({ value, ...described })) });
    },
    leave,
    /** Out of the list of recent apps. The system often keeps the process for a while. */
    swipeAway() {
      leave();
      activity.remove();
      app?.closeWindow();
    },
    /** As a push service sends it. The system shows it, or tells the app if that is in front. */
    receivePush(data: Record<string, string>) {
      const { message: body, categoryId: categoryIdentifier } = data;
      const notification = device.tray.describe(randomUUID(), { body, data, categoryIdentifier });
      if (device.isInFront) {
        device.tray.tell("onDidReceiveNotification", notification);
      } else {
        device.tray.show(notification);
      }
    },
    /** Opens the last notification. */
    tapPush: () => respond({ actionIdentifier: "expo.modules.notifications.actions.DEFAULT" }),
    /** Writes into the last notification, if that has a field for it. The system opens the app to tell of it. */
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
    /** To the side, from something that can be pressed. */
    async swipe(role: string, name: string, distance: number) {
      app?.screen.touch(await find(role, name, true))(distance);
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
    /** What a field asks of the keyboard. */
    keyboardOf: async (field: string) => app?.screen.keyboardOf(await find("textbox", field)),
    /** How much of the window lies around a view. */
    async roomAround(role: string, name: string | RegExp) {
      const view = await find(role, name);
      const { size, placeOf } = (app as App).screen;
      const { x, y, width, height } = placeOf(view);
      return { left: x, right: size.width - x - width, below: size.height - y - height };
    },
    /**
     * What the toolkit reads of each line of a picture. Of a file that's no more than fills the view, and then still every
     * second pixel, or third, until no side has more than 2048, unless it is told otherwise.
     */
    async pixelsAcross(picture: string): Promise<number> {
      const view = await find("RCTImageView", picture);
      const [{ uri }] = view.props.source as [{ uri: string }];
      const { width, height } = imageSize(await readFile(fileURLToPath(uri)));
      const { resizeMethod } = view.props;
      const share = resizeMethod === "none" ? 1 : Math.ceil(Math.max(width, height) / 2048);
      const isFitted = resizeMethod === undefined;
      return (isFitted ? Math.min(width, app?.screen.placeOf(view).width ?? 0) : width) / share;
    },
    async scrollAround(role: string, name: string | RegExp, way: number) {
      app?.screen.scrollAround(await find(role, name), way);
    },
    async write(field: string | RegExp, text: string) {
      app?.screen.type(await find("textbox", field), text);
    },
  };
}

export type Phone = ReturnType<typeof createPhone>;
