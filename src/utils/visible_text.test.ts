import { expect, it } from "vitest";
import { toTitleCase } from "@/utils/visible_text";

it("writes each word with a capital", () => {
  expect(toTitleCase("out of OFFICE")).toBe("Out Of Office");
});
