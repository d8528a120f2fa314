let inputs = 0;

/** Says that the user has touched the screen or pressed a key. */
export const countInput = (): void => {
  inputs += 1;
};

/** How often the user has done so. */
export const getInputs = (): number => inputs;
