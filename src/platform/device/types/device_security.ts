/**
 * `reason` is the prompt's text on a phone and names the credential in a browser.
 */
export interface AuthenticationRequest {
  reason: string;
  fallbackToPasscode: boolean;
  suppressEnterPassword: boolean;
}
