/*
 * Checks that an emit goes through a copy of its event's handlers, and that another event doesn't
 * reach them.
 */
import { expect, it } from "vitest";
import { AppEventEmitter } from "@/model/app_event_emitter";

it("calls those who listened when the event came, though one of them stops listening", () => {
  const heard: string[] = [];
  const once = (name: string) => {
    heard.push(`once ${name}`);
    // Runs in the midst of the first emit; `always`, added later, must still hear "a".
    AppEventEmitter.off("insert_to_draft", once);
  };
  const always = (name: string) => heard.push(`always ${name}`);
  AppEventEmitter.on("insert_to_draft", once);
  AppEventEmitter.on("insert_to_draft", always);
  AppEventEmitter.emit("insert_to_draft", "a");
  AppEventEmitter.emit("insert_to_draft", "b");
  AppEventEmitter.emit("insert_to_comment", "c");
  expect(heard).toEqual(["once a", "always a", "always b"]);
});
