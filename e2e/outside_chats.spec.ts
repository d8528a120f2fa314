/*
 * Follows a person from outside who asks to chat, through the form that decides on it: first
 * ignored for twelve days, then admitted. The second choice is refused once by the server and sent
 * again, and the requests that the server has noted show what was sent each time.
 */
import { expect, openDrawer, signIn, test } from "./fixtures";

/**
 * Serves twice, to choose the request that is made to fail and to pick out the noted ones at the
 * end.
 */
const RULES = { method: "PUT", path: "/users/me/rules" } as const;

test("somebody from outside who wants to chat is ignored for a while, and then welcome", async ({
  page,
  server: { controls },
}) => {
  const conversation = page.getByRole("navigation").getByRole("button", { name: /Gregor Walsh/ });
  const create = page.getByRole("button", { name: "Create Rule" });
  await signIn(page, "maralindqvist", "/tidewatch/channels/general");
  await openDrawer(page);
  await conversation.click();
  await expect(page.getByText("Gregor Walsh would like to chat with you.")).toBeVisible();

  await page.getByRole("radio", { name: "Ignore" }).check();
  await page.getByRole("textbox", { name: "Ignore For" }).fill("12");
  await page.getByRole("button", { name: "Hours" }).click();
  await page.getByRole("menuitem", { name: "Days" }).click();
  await page.getByRole("radio", { name: "No", exact: true }).check();
  await create.click();
  await expect(page.getByText("You blocked or temporarily blocked this individual.")).toBeVisible();

  await controls.failNext(RULES);
  await page.getByRole("radio", { name: /^Never Ask/ }).check();
  // This attempt is refused. The form must stay open after the message, so that the same choice
  // can be sent again.
  await create.click();
  await page.getByRole("alertdialog").getByRole("button", { name: "OK" }).click();
  await create.click();
  await expect(create).toBeHidden();
  await page.getByRole("textbox", { name: "Write to Gregor Walsh" }).fill("Welcome");
  await page.getByRole("button", { name: "Send" }).click();
  await expect(page.getByRole("article").filter({ hasText: "Welcome" })).toBeVisible();
  // Three requests for two decisions, as the refused one counts as well. The last two are alike,
  // which shows that the form has lost nothing.
  expect((await controls.requests(RULES)).map(({ body }) => body)).toMatchObject([
    { rule: "ignore", ignorefor: "12", ignoretype: "days", presence: "no" },
    { rule: "never", ignorefor: "12", ignoretype: "days", presence: "no" },
    { rule: "never", ignorefor: "12", ignoretype: "days", presence: "no" },
  ]);
  await openDrawer(page);
  await expect(conversation).toBeVisible();
});
