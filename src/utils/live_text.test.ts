/*
 * Replaces part of a live text and checks what its subscribers hear.
 */
import { expect, it } from "vitest";
import { createLiveText } from "@/utils/live_text";

it("puts a word in the place of its first letters, tells it once, and goes on behind it", () => {
  const text = createLiveText("Ask @ot for the key");
  text.set("Ask @ot for the key", 7);
  const seen: unknown[] = [];
  text.subscribe(() => seen.push(text.get()));
  text.replace({ start: 4, end: 7 }, "@OttoWexler");
  // The cursor already stands at 4 + 11 = 15 behind the name, so this repeats the present state
  // and no listener is called.
  text.set("Ask @OttoWexler for the key", 15);
  expect(seen).toEqual([{ text: "Ask @OttoWexler for the key", cursor: 15 }]);
});
