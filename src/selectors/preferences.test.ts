/*
 * Checks how stored preferences, which are texts, become themes, sidebar settings, flags and a
 * list of teammates. Each test seeds a state from keys made of a category, two dashes and a name,
 * some with server settings beside them. Torn or odd texts must fall back to the next source, and
 * some results must stay the same object when the preferences are loaded again.
 */
import { expect, it } from "vitest";
import { THEMES } from "@/model/constants/themes";
import { get, getBool, getSidebarPreferences, getTheme, getVisibleTeammate } from "@/selectors/preferences";
import { buildPreferences, seedState } from "@/state/seed_state";

const seedPreferences = (values: Record<string, string>, config: Record<string, string> = {}) =>
  seedState({
    general: { config },
    teams: { currentTeamId: "team" },
    preferences: { myPreferences: buildPreferences(values) },
  });

const dark = JSON.stringify({ type: "Corvane Dark", sidebarBg: "#000000" });
const organization = JSON.stringify({ type: "Organization" });

// The sources are tried in turn: the team's, the user's own, the server's, the default. The name
// constructor is one that every plain object inherits, so a bare lookup would find something that
// is no theme. The text null parses without error and still has to be turned down.
it.each([
  [
    "the team's before the user's own",
    { "theme--team": dark, "theme--": organization },
    "",
    THEMES.corvaneDark,
  ],
  ["the user's own for all teams", { "theme--": organization }, "windows10", THEMES.organization],
  ["the server's", {}, "windows10", THEMES.windows10],
  ["the default for a name that is no theme", {}, "constructor", THEMES.default],
  [
    "the next one when the stored text is torn",
    { "theme--team": '{"type":', "theme--": dark },
    "",
    THEMES.corvaneDark,
  ],
  ["the default when the stored text is no record", { "theme--": "null" }, "", THEMES.default],
])("takes as theme %s", (_, values: Record<string, string>, DefaultTheme, expected) => {
  // toBe asks for the built-in theme object itself, not for an equal one.
  expect(getTheme(seedPreferences(values, { DefaultTheme }))).toBe(expected);
});

// Colours come out in lower case, the number given for buttonBg yields to the default's, and
// mentionBj also fills mentionBg.
it("completes a theme of the user's own and keeps it while all preferences are loaded again", () => {
  const values = {
    "theme--": JSON.stringify({ type: "custom", linkColor: "#AABBCC", mentionBj: "#DD0000", buttonBg: 5 }),
  };
  const theme = getTheme(seedPreferences(values));
  expect(theme).toEqual({
    ...THEMES.default,
    type: "custom",
    linkColor: "#aabbcc",
    mentionBj: "#dd0000",
    mentionBg: "#dd0000",
  });
  // The second state is built anew with one more preference, so this holds only if the result is
  // kept by the theme's content.
  expect(getTheme(seedPreferences({ ...values, "flagged_post--1": "true" }))).toBe(theme);
});

// The user's choice beats default_off but not disabled, and a torn text leaves the defaults in
// force. The flags are the words true and false, not booleans.
it.each([
  ["default_on", {}, "true"],
  ["default_off", {}, "false"],
  ["default_off", { "sidebar_settings--show_unread_section": "true" }, "true"],
  ["disabled", { "sidebar_settings--show_unread_section": "true" }, "false"],
  ["default_on", { "sidebar_settings--": "{broken" }, "true"],
])("shows unread channels apart with %j and %j: %s", (setting, values: Record<string, string>, expected) => {
  const state = seedPreferences(values, { ExperimentalGroupUnreadChannels: setting });
  expect(getSidebarPreferences(state)).toEqual({
    grouping: "by_type",
    unreads_at_top: expected,
    favorite_at_top: "true",
    sorting: "alpha",
  });
});

// A readable record is not filled up with defaults: the other three settings stay absent.
it("takes stored sidebar settings as they are", () => {
  const state = seedPreferences({ "sidebar_settings--": '{"grouping":"none"}' });
  expect(getSidebarPreferences(state)).toEqual({ grouping: "none" });
});

it("tells a stored empty text from nothing, and only the word false from true", () => {
  const state = seedPreferences({ "a--empty": "", "a--no": "false" });
  expect(get(state, "a", "empty", "default")).toBe("");
  expect(get(state, "a", "missing", "default")).toBe("default");
  // The empty text counts as true because it is stored and is not the word false; what is missing
  // gives false when no default is passed.
  expect(["empty", "no", "missing"].map((name) => getBool(state, "a", name))).toEqual([true, false, false]);
});

// A stored false and an empty name are both left out, and equal preferences in a second state give
// the same array.
it("lists the teammates whose conversation is to be shown", () => {
  const values = {
    "direct_channel_show--ada": "true",
    "direct_channel_show--bob": "false",
    "direct_channel_show--": "true",
  };
  const visible = getVisibleTeammate(seedPreferences(values));
  expect(visible).toEqual(["ada"]);
  expect(getVisibleTeammate(seedPreferences(values))).toBe(visible);
});
