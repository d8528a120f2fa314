/*
 * Checks that a handler which removes itself during an event neither keeps the next handler from
 * hearing it nor hears the following event.
 */
import { expect, it } from "vitest";
import { AppEventEmitter } from "@/utils/app_event_emitter";

it("calls those who listened when the event came, though one of them stops listening", () => {
  const heard: string[] = [];
  const once = (name: string) => {
    heard.push(`once ${name}`);
    AppEventEmitter.off("open", once);
  };
  const always = (name: string) => heard.push(`always ${name}`);
  AppEventEmitter.on("open", once);
  AppEventEmitter.on("open", always);
  AppEventEmitter.emit("open", "a");
  AppEventEmitter.emit("open", "b");
  // An event without handlers must pass without an error.
  AppEventEmitter.emit("nobody listens", "c");
  expect(heard).toEqual(["once a", "always a", "always b"]);
});
