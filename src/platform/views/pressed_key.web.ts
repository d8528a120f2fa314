/** Which key was pressed. None if the press belongs to an input method, which has words chosen and ended by keys. */
export function readPressedKey({
  key,
  code,
  isComposing,
  keyCode,
}: Pick<KeyboardEvent, "key" | "code" | "isComposing" | "keyCode">): string {
  // Safari tells of an input method only by the old code.
  if (isComposing || keyCode === 229) {
    return "";
  }
  // Some engines don't know Tab any more once Shift is held.
  return key === "Unidentified" ? code : key;
}
