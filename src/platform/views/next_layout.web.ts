/** In a browser everything is at its new place at once. */
export function animateNextLayout(): void {}
