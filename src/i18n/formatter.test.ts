/*
 * Exercises the formatter against the real catalogues, from filling in values to plural forms and
 * view elements. It also checks which catalogue a reader's language leads to, and what comes back
 * when a language or an id is unknown. English is used without loading; the plural cases load
 * their language first.
 */
import { createElement } from "react";
import { describe, expect, test } from "vitest";
import en from "@/i18n/catalogues/en.json";
import { getFormatter } from "@/i18n/formatter";
import { findLocale, getLocalizedMessage, getTranslations, loadTranslations } from "@/i18n/translations";

const english = getFormatter("en");

describe("formatting", () => {
  // The first column only names the case. Ids such as "x" are in no catalogue, so their default
  // text is what gets filled.
  test.each([
    ["a text without values shows as it is", { id: "about.title" }, undefined, "About {appTitle}"],
    ["empty values count as none", { id: "about.title" }, {}, "About {appTitle}"],
    ["one line", { id: "mobile.markdown.code.plusMoreLines" }, { count: 1 }, "+1 more line"],
    ["many lines", { id: "mobile.markdown.code.plusMoreLines" }, { count: 1200 }, "+1,200 more lines"],
    ["a plain number isn't grouped", { id: "mobile.about.licensed" }, { company: 2027 }, "Licensed to: 2027"],
    [
      "an unknown id shows its default text",
      { id: "x.y", defaultMessage: "Hi {name}" },
      { name: "Ann" },
      "Hi Ann",
    ],
    ["an unknown id without a default text", { id: "x.y" }, { name: "Ann" }, "x.y"],
    ["a name of the language's own objects is no id", { id: "constructor" }, undefined, "constructor"],
    [
      "apostrophes and tags are plain",
      { id: "x", defaultMessage: "d'{name} <b>'a'</b>" },
      { name: "Ann" },
      "d'Ann <b>'a'</b>",
    ],
    ["a missing value leaves the text unfilled", { id: "about.title" }, { other: 1 }, "About {appTitle}"],
  ])("%s", (_case, descriptor, values, shown) => {
    expect(english.formatMessage(descriptor, values)).toBe(shown);
  });

  test("view elements keep their place and may appear twice", () => {
    // One and the same element is passed for both places, and the result must hold that very
    // object twice. Text between elements comes as one string with its values filled in, such as "
    // by Ann.".
    const link = createElement("a");
    const parts = english.formatParts(
      { id: "x", defaultMessage: "{link}, or {link} by {name}." },
      { link, name: "Ann" },
    );
    expect(parts).toEqual([link, ", or ", link, " by Ann."]);
  });
});

test.each([
  ["ko", 1, "+1 more lines"],
  ["de", 1, "+1 weitere Zeile"],
  ["de", 2, "+2 weitere Zeilen"],
])("in %s, %d takes the form that the language has for it", async (locale, count, expected) => {
  // The translations have to be there before the formatter is asked. Korean has a single plural
  // form, so even 1 takes the one for many.
  await loadTranslations(locale);
  const lines = { id: "mobile.markdown.code.plusMoreLines" };
  expect(getFormatter(locale).formatMessage(lines, { count })).toBe(expected);
});

// A script outweighs a region: "zh-Hans-HK" is simplified although "zh-HK" alone is traditional. A
// language without a catalogue, such as "fi", falls back to English.
test.each([
  ["de", "de"],
  ["de-AT", "de"],
  ["pt", "pt-BR"],
  ["zh", "zh-CN"],
  ["zh-Hans-HK", "zh-CN"],
  ["zh-Hant", "zh-TW"],
  ["zh-HK", "zh-TW"],
  ["en-GB", "en"],
  ["fi", "en"],
])("who reads %s gets the texts in %s", (wanted, locale) => {
  expect(findLocale(wanted)).toBe(locale);
});

test("texts for places without a formatter", () => {
  // `toBe` asks for the English catalogue itself, not an equal copy.
  expect(getTranslations("xx")).toBe(en);
  expect(getTranslations(undefined)).toBe(en);
  expect(getLocalizedMessage("xx", "mobile.managed.exit")).toBe("Exit");
  // Plain objects inherit `toString`, so a lookup that isn't limited to own keys would find a
  // function here.
  expect(getLocalizedMessage("en", "toString")).toBeUndefined();
});
