/*
 * Takes the sign-in from the empty form to an open channel and through the ways in which it can
 * stop: wrong input, a server that fails or is too old, a second factor, and a user who goes back
 * halfway. Trouble comes from two sides: the server's controls change what the server does, while
 * `page.route` answers in the browser before a request gets there. Either has to be set up before
 * the step that sends the request. Tests about the form open the server's address themselves, and
 * those that begin behind it use `signIn`.
 */
import { authenticatorCode } from "../server/passwords";
import { DEMO_MFA_SECRET } from "../server/seed/demo";
import {
  composer,
  enter,
  expect,
  goBack,
  holdBack,
  openDrawer,
  PASSWORD,
  signIn,
  test,
  themeColor,
} from "./fixtures";

test("a newcomer mistypes the password, reads why, and signs in", async ({ page, server }) => {
  await page.goto(server.url);
  const name = page.getByRole("textbox", { name: "Email or Username" });
  const password = page.getByRole("textbox", { name: "Password" });
  await expect(name).toBeVisible();
  await expect(themeColor(page)).toHaveAttribute("content", "#1d4f91");

  // Both fields are empty, and the message asks for the name first.
  await page.getByRole("button", { name: "Sign in" }).click();
  await expect(page.getByRole("alert")).toHaveText("Please enter your email or username");

  await name.click();
  // The account is written in small letters elsewhere. The name keeps its capitals to the end, and
  // only the password is corrected, so the sign-in has to ignore case.
  await page.keyboard.type("MaraLindqvist");
  await password.fill("harbour-light");
  await password.press("Enter");
  await expect(page.getByRole("alert")).toContainText("couldn't find an account");

  await password.fill(PASSWORD);
  await password.press("Enter");
  await expect(password).toBeHidden();
  // Differs from the colour seen before the sign-in, so the signed-in app has set its own.
  await expect(themeColor(page)).toHaveAttribute("content", "#5395ca");
});

test("a server that can't be reached is tried again when the app comes back to the front", async ({
  page,
  server,
}) => {
  await server.controls.failNext({ path: "/config/client" }, { status: 500, message: "Out of order" });
  await page.goto(server.url);
  await expect(page.getByRole("alert")).toHaveText("Out of order");
  // The two events imitate an app that goes to the back and returns. No button is pressed, so the
  // new attempt has to come from the app itself.
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent("pagehide")));
  await page.evaluate(() => window.dispatchEvent(new PageTransitionEvent("pageshow")));
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
});

test("a server that stumbles right after the sign-in costs neither the channel nor the conversations", async ({
  page,
  server: { controls },
}) => {
  // Each of the two requests fails once, and the sign-in has to recover from both without help.
  for (const path of ["/users/me/preferences", "/users/me/teams/*/channels"]) {
    await controls.failNext({ method: "GET", path });
  }
  await signIn(page);
  await expect(page.getByRole("heading", { name: "Boat Shed" })).toBeVisible();
  await openDrawer(page);
  await expect(page.getByRole("navigation").getByText("Ines Duarte")).toBeVisible();
});

test("a server that answers with nothing is said to, and can be asked again", async ({ page, server }) => {
  // `null` is valid JSON with a good status, so neither the request nor the parsing fails, and the
  // app has to notice the missing content itself. The next request reaches the real server.
  await page.route("**/config/client*", (route) => route.fulfill({ json: null }), { times: 1 });
  await page.goto(server.url);
  await expect(page.getByRole("alert")).toHaveText("Received invalid response from the server.");
  await page.getByRole("button", { name: "Connect" }).click();
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
});

test("a server that is too old is said to be, and let in once it is new", async ({ page, server }) => {
  await server.controls.setVersion("3.10.0");
  await page.goto(server.url);
  await expect(page.getByRole("alert")).toContainText("A server upgrade is required");
  await server.controls.setVersion("5.18.0");
  await page.getByRole("button", { name: "Connect" }).click();
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
  // There is no other server to choose, so Back leaves the app.
  await goBack(page);
  // A new page stands at this address before its first `goto`, so one step back must lead out of
  // the app.
  await expect(page).toHaveURL("about:blank");
});

test("a failure that comes over a safe connection is no reason to leave it", async ({ page, server }) => {
  const safe = server.url.replace("http:", "https:");
  // The page itself was loaded over http, which makes the https address another origin. The
  // browser hands over such answers only with these headers, and with credentials the origin has
  // to be named in full.
  const headers = {
    "Access-Control-Allow-Origin": server.url,
    "Access-Control-Allow-Credentials": "true",
  };
  // The ping succeeds, so the secure address counts as reachable, and what is asked after it fails
  // with 500.
  await page.route(`${safe}/**`, (route) =>
    route.request().url().includes("/system/ping")
      ? route.fulfill({ headers, json: { status: "OK" } })
      : route.fulfill({ headers, status: 500, json: { message: "Out of order" } }),
  );
  await page.goto(server.url);
  await expect(page.getByRole("alert")).toHaveText("Out of order");
  // An attempt to fall back to plain http would be listed here.
  expect(await server.controls.requests()).toEqual([]);
});

test("the keyboard of a turned phone leaves the password in sight", async ({ page, server }) => {
  await page.setViewportSize({ width: 640, height: 360 });
  await page.goto(server.url);
  const password = page.getByRole("textbox", { name: "Password" });
  await password.click();
  // Halves the height, as an open keyboard does. With a ratio of 1, the whole field has to stay
  // visible.
  await page.setViewportSize({ width: 640, height: 180 });
  await expect(password).toBeInViewport({ ratio: 1 });
});

test("an account with a second factor is asked for its code", async ({ page, server }) => {
  await page.goto(server.url);
  await page.getByRole("textbox", { name: /Username/ }).fill("nadiaostrov");
  await page.getByRole("textbox", { name: "Password" }).fill(PASSWORD);
  await page.getByRole("button", { name: "Sign in" }).click();

  const token = page.getByRole("textbox", { name: "MFA Token" });
  await expect(token).toBeFocused();
  // Shrinks and restores the window like a keyboard that opens and closes, after which the field
  // should lose its focus. The block is repeated as a whole until it does.
  await expect(async () => {
    // A busy browser may tell the page only of the second size.
    await page.setViewportSize({ width: 390, height: 500 });
    await page.setViewportSize({ width: 390, height: 844 });
    await expect(token).not.toBeFocused({ timeout: 1000 });
  }).toPass();
  await token.fill("000000");
  await page.getByRole("button", { name: "Proceed" }).click();
  await expect(token).toBeHidden();
  await expect(page.getByRole("alert")).toBeVisible();

  // The wrong code closed only the question for it. Name and password are still filled in, so one
  // press asks again.
  await page.getByRole("button", { name: "Sign in" }).click();
  await token.fill(authenticatorCode(DEMO_MFA_SECRET));
  await page.getByRole("button", { name: "Proceed" }).click();
  await expect(page.getByRole("textbox", { name: /^Write to/ })).toBeVisible();
});

test("whoever goes back while the server takes its time is not signed in", async ({ page, server }) => {
  // With a second way to sign in, the form lies behind a choice, which gives the user a place to
  // go back to.
  await server.controls.setConfig({ EnableSaml: "true" });
  await page.goto(server.url);
  await page.getByRole("button", { name: "Email and Password" }).click();
  await page.getByRole("textbox", { name: /Username/ }).fill("maralindqvist");
  await page.getByRole("textbox", { name: "Password" }).fill(PASSWORD);
  const answer = await holdBack(page, "**/users/me/teams/members");
  // Starts to listen before the click, so the request can't slip by. Once it is seen, the sign-in
  // is known to be under way.
  const request = page.waitForRequest("**/users/me/teams/members");
  await page.getByRole("button", { name: "Sign in" }).click();
  await request;
  await goBack(page);
  answer();
  // The late answer must not complete the sign-in, and the session has to be ended at the server
  // by exactly one logout.
  await expect.poll(() => server.controls.requests({ path: "/users/logout" })).toHaveLength(1);
  await expect(page.getByRole("button", { name: "Email and Password" })).toBeVisible();
});

test("a sign-in that fails halfway leaves nothing of its user to the next one", async ({ page, server }) => {
  const address = "/boathouse/channels/provisions";
  await signIn(page, "maralindqvist", address);
  await composer(page).fill("A surprise for Tomas");
  await server.controls.expireSessions();
  await page.reload();
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
  // The failure comes after the password has been accepted, so the sign-in of the first user
  // breaks off halfway.
  await server.controls.failNext({ path: "/users/me/teams/members" });
  await enter(page, "maralindqvist");
  await expect(page.getByRole("alert")).toBeVisible();
  await enter(page, "tomasokafor");
  await expect(composer(page)).toBeVisible();
  await page.goto(address);
  // The draft was written in this very channel, so an empty box shows that it wasn't passed on to
  // the next user.
  await expect(composer(page, /Provisions/)).toHaveValue("");
});
