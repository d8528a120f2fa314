import type { Page } from "@playwright/test";
import { expect, findFaults, signIn, test } from "./fixtures";

const composer = (page: Page) => page.getByRole("textbox", { name: /^Write to/ });
const list = (page: Page) => page.getByRole("listbox", { name: "Suggestions" });
const option = (page: Page, name: string) => list(page).getByRole("option", { name, exact: true });

test.describe("with a keyboard", () => {
  test.use({ hasTouch: false });

  test("people can be mentioned without leaving the text", async ({ page }) => {
    await signIn(page);
    const field = composer(page);
    await field.pressSequentially("Ask @");
    await expect(list(page).getByRole("group", { name: "Special Mentions" })).toBeAttached();
    expect(await findFaults(page)).toEqual([]);
    await expect(option(page, "Clara Monnet")).toHaveAttribute("aria-selected", "true");
    await field.press("ArrowUp");
    await expect(list(page).getByRole("option", { selected: true })).toBeInViewport({ ratio: 1 });
    await field.press("ArrowDown");
    await field.press("ArrowDown");
    await expect(option(page, "Hana Kubik")).toHaveAttribute("aria-selected", "true");
    await field.press("Tab");
    await expect(field).toHaveValue("Ask @HanaKubik ");
    await field.pressSequentially("or @ott");
    await field.press("Enter");
    await expect(field).toHaveValue("Ask @HanaKubik or @OttoWexler ");
    await field.pressSequentially("or @to");
    await field.press("Escape");
    await field.pressSequentially("m");
    await expect(list(page)).toBeHidden();
    await field.press("Enter");
    await expect(field).toHaveValue("");
    await expect(page.getByRole("article").getByText(/Hana Kubik or @Otto Wexler or @tom/)).toBeVisible();
  });

  test("a channel is linked by its name, and the list stays away afterwards", async ({ page }) => {
    await signIn(page);
    const field = composer(page);
    await field.pressSequentially("See you at ~");
    await expect(option(page, "Provisions (~provisions)")).toHaveAttribute("aria-selected", "false");
    await field.pressSequentially("Boat S");
    await field.press("Enter");
    await expect(field).toHaveValue("See you at ~general ");
    await field.pressSequentially("or the ~");
    await field.press("Backspace");
    await expect(list(page)).toBeHidden();
  });
});

test("a tap chooses, with the text always in sight", async ({ page }) => {
  await signIn(page);
  const field = composer(page);
  await field.tap();
  await page.keyboard.type("One\nTwo\nThree\n@o");
  await option(page, "Otto Wexler").tap();
  await page.keyboard.type("comes.");
  await expect(field).toHaveValue("One\nTwo\nThree\n@OttoWexler comes.");
});
