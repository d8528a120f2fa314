/** For the view around a text field. Here the keyboard on the screen tells that somebody writes. */
export const focusFrame: object = {};
