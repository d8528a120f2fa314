let done = false;

/** From the moment that a second-factor token was sent, the login screen shows what the server says about it. */
export const getMfaPreflightDone = (): boolean => done;

export const setMfaPreflightDone = (flag: boolean): void => {
  done = flag;
};
