/**
 * Puts a text on the clipboard, through the browser's clipboard interface or, where that is
 * absent, by selection; rejects when copying fails.
 */
export async function copyText(text: string): Promise<void> {
  if (navigator.clipboard) {
    await navigator.clipboard.writeText(text);
  } else if (!copyBySelection(text)) {
    throw new Error("The browser doesn't copy.");
  }
}

/** Pages without https have no clipboard of their own. */
function copyBySelection(text: string): boolean {
  const field = document.createElement("textarea");
  field.value = text;
  // Only a field within the document can be selected for copying.
  document.body.append(field);
  field.select();
  const isCopied = document.execCommand("copy");
  field.remove();
  return isCopied;
}
