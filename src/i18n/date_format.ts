const formats = new Map<string, Intl.DateTimeFormat>();

function makeFormat(locale: string, options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  try {
    return new Intl.DateTimeFormat(locale, options);
  } catch {
    // The zone comes from a user's settings, and the platform may not know it.
    return new Intl.DateTimeFormat(locale, { ...options, timeZone: undefined });
  }
}

/** Making a format takes a hundred times as long as using it, and every post shows a time. */
export function formatDate(
  locale: string,
  value: Date | number,
  options: Intl.DateTimeFormatOptions = {},
): string {
  const key = JSON.stringify([locale, options]);
  const format = formats.get(key) ?? makeFormat(locale, options);
  formats.set(key, format);
  return format.format(value);
}
