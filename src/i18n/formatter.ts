import { IntlMessageFormat } from "intl-messageformat";
import type { ReactElement } from "react";
import type { MessageDescriptor, MessageValues, RichMessageValues } from "@/i18n/message";
import { DEFAULT_LOCALE, findText } from "@/i18n/translations";
import "@/platform/device/plural_rules";

export interface MessageFormatter {
  locale: string;
  formatMessage(descriptor: MessageDescriptor, values?: MessageValues): string;
  /** As `formatMessage`, but view elements among the values stay themselves, each in its place. */
  formatParts(descriptor: MessageDescriptor, values?: RichMessageValues): (string | ReactElement)[];
}

type Part = string | ReactElement;

const parsed = new Map<string, IntlMessageFormat>();

function parse(text: string, locale: string): IntlMessageFormat {
  const key = `${locale}\n${text}`;
  let format = parsed.get(key);
  if (!format) {
    // Apostrophes are plain characters in our texts, but the parser takes one before a brace for a quote.
    format = new IntlMessageFormat(text.replaceAll("'", "''"), locale, undefined, { ignoreTag: true });
    parsed.set(key, format);
  }
  return format;
}

/** The places of names at odd positions, and what stands between them. */
const splitAtNames = (text: string): string[] => text.split(/\{(\w+)\}/);

function fillNames(pieces: string[], values: RichMessageValues): Part[] | undefined {
  const parts: Part[] = [];
  let text = "";
  for (const [place, piece] of pieces.entries()) {
    const isName = place % 2 === 1;
    if (isName && !Object.hasOwn(values, piece)) {
      return undefined;
    }
    const part = isName ? values[piece] : piece;
    if (typeof part !== "object") {
      text += part ?? "";
    } else if (part) {
      if (text) {
        parts.push(text);
      }
      parts.push(part);
      text = "";
    }
  }
  return text ? [...parts, text] : parts;
}

function fill(text: string | undefined, locale: string, values: RichMessageValues): Part[] | undefined {
  if (!text) {
    return undefined;
  }
  const pieces = splitAtNames(text);
  // Nearly all texts have only names to fill in. The rules for numbers and plurals take the browser long to load.
  if (!pieces.some((piece) => /[{}]/.test(piece))) {
    return fillNames(pieces, values);
  }
  try {
    const filled = parse(text, locale).format<ReactElement>(values as Record<string, ReactElement>);
    return Array.isArray(filled) ? filled : [filled];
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
    formatMessage: (descriptor, values) => formatParts(descriptor, values).join(""),
  };
}
