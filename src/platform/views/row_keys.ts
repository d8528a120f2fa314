/** Keyboards are a matter of the system here. */
export const leadThroughRows = (): void => undefined;

export const coversRows: object = {};

export const isTabbing = (): boolean => false;
