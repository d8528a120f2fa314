import { parseCases, MessageFormatter as TextFiller } from "@ultraq/icu-message-formatter";
import type { ReactElement } from "react";
import type { MessageDescriptor, MessageValues, RichMessageValues, ShownText } from "@/i18n/message";
import { DEFAULT_LOCALE, findText } from "@/i18n/translations";
import "@/platform/device/plural_rules";

export interface MessageFormatter {
  locale: string;
  formatMessage(text: ShownText, values?: MessageValues): string;
  /** As `formatMessage`, but view elements among the values stay themselves, each in its place. */
  formatParts(descriptor: MessageDescriptor, values?: RichMessageValues): (string | ReactElement)[];
}

type Part = string | ReactElement;

type Process = (text: string, values: RichMessageValues) => unknown;

const RULES = {
  number: (value: number, _format: string, locale: string) => value.toLocaleString(locale),
  /** The library's own takes the singular for 1 also in languages that have none. */
  plural(value: number, forms: string, locale: string, values: RichMessageValues, process: Process) {
    const { cases } = parseCases(forms);
    const form = new Intl.PluralRules(locale).select(value);
    return process(cases[`=${value}`] ?? cases[form] ?? cases.other ?? "", values);
  },
};

/** The library would leave a gap where a value is missing. */
const demandAll = (values: RichMessageValues): RichMessageValues =>
  new Proxy(values, {
    get(known, name) {
      if (!Object.hasOwn(known, name)) {
        throw new Error(`The text needs "${String(name)}".`);
      }
      return Reflect.get(known, name);
    },
  });

/** Texts that follow one another become one. */
function joinTexts(pieces: readonly RichMessageValues[string][]): Part[] {
  const parts: Part[] = [];
  for (const piece of pieces) {
    const last = parts.at(-1);
    if (piece && typeof piece === "object") {
      parts.push(piece);
    } else if (typeof last === "string") {
      parts.splice(-1, 1, `${last}${piece ?? ""}`);
    } else {
      parts.push(`${piece ?? ""}`);
    }
  }
  return parts.filter((part) => part !== "");
}

function fill(text: string | undefined, locale: string, values: RichMessageValues): Part[] | undefined {
  if (!text) {
    return undefined;
  }
  try {
    return joinTexts(
      new TextFiller(locale, RULES).process(text, demandAll(values)).flat(Number.POSITIVE_INFINITY),
    );
  } catch {
    return undefined;
  }
}

/** The formatter of a locale whose texts are loaded. What they lack, or can't say, is said in English. */
export function getFormatter(locale: string): MessageFormatter {
  const formatParts = ({ id, defaultMessage }: MessageDescriptor, values?: RichMessageValues): Part[] => {
    const text = findText(locale, id);
    const english = findText(DEFAULT_LOCALE, id) || defaultMessage || id;
    if (!values || Object.keys(values).length === 0) {
      return [text || english];
    }
    return fill(text, locale, values) ?? fill(english, DEFAULT_LOCALE, values) ?? [text || english];
  };
  return {
    locale,
    formatParts,
    formatMessage: (text, values) =>
      typeof text === "string" ? text : formatParts(text, values ?? text.values).join(""),
  };
}
