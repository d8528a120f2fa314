/** For buttons beside a text field: pressing one leaves the focus, and with it the keyboard, where it was. */
export const keepFocus = { onMouseDown: (event: { preventDefault(): void }) => event.preventDefault() };
