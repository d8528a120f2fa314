/** Throws when the text is no JSON. */
export function readJson(text: string) {
  const whole = JSON.parse(text);
  const holders = [Object(whole)];
  for (const holder of holders) {
    for (const key of Object.keys(holder)) {
      const value = holder[key];
      if (value !== null && typeof value === "object") {
        holders.push(value);
      } else if (value === null && !Array.isArray(holder)) {
        // Some servers write null for what there isn't.
        delete holder[key];
      }
    }
  }
  return whole;
}

/** Undefined when the text is no JSON. */
export function parseJson(text: string) {
  try {
    return readJson(text);
  } catch {
    return undefined;
  }
}
