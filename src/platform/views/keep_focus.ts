/** For buttons beside a text field; a phone leaves the keyboard open by itself. */
export const keepFocus = {};
