/** Anything can be thrown, a plain record too: its fields stay, and its words become the message. */
export function toError(thrown: unknown): Error {
  if (thrown instanceof Error) {
    return thrown;
  }
  if (typeof thrown !== "object" || thrown === null) {
    return new Error(String(thrown));
  }
  const message = "message" in thrown && thrown.message ? String(thrown.message) : JSON.stringify(thrown);
  return Object.assign(new Error(message), thrown, { message });
}
