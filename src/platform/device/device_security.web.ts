import { keyValueStore } from "../storage/key_value_store.web";
import { randomBytes } from "./random.web";
import type { AuthenticationRequest } from "./types/device_security";

const CREDENTIAL_KEY = "@deviceCredential";

export async function isDeviceSecure(): Promise<boolean> {
  return (await globalThis.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable()) ?? false;
}

/** Fails unless the person proves to own the device; the first proof registers the device's authenticator. */
export async function authenticate({ reason }: AuthenticationRequest): Promise<void> {
  const known = await keyValueStore.get(CREDENTIAL_KEY);
  if (known) {
    const id = Uint8Array.from(atob(known), (character) => character.charCodeAt(0));
    await navigator.credentials.get({
      publicKey: {
        challenge: randomBytes(32),
        allowCredentials: [{ type: "public-key", id, transports: ["internal"] }],
        userVerification: "required",
      },
    });
    return;
  }
  const created = await navigator.credentials.create({
    publicKey: {
      challenge: randomBytes(32),
      rp: { name: reason },
      user: { id: randomBytes(16), name: reason, displayName: reason },
      pubKeyCredParams: [
        { type: "public-key", alg: -7 },
        { type: "public-key", alg: -257 },
      ],
      authenticatorSelection: { authenticatorAttachment: "platform", userVerification: "required" },
    },
  });
  if (!(created instanceof PublicKeyCredential)) {
    throw new Error("The device gave no proof");
  }
  await keyValueStore.set(CREDENTIAL_KEY, btoa(String.fromCharCode(...new Uint8Array(created.rawId))));
}

/** A browser cannot tell. */
export async function isTrustedDevice(): Promise<boolean> {
  return true;
}

/** A browser closes only windows without a history. Whoever locks a person out must not rely on it. */
export function quitApp(): void {
  window.close();
}

let stopBlurring = () => {};

/** Blurs the page whenever it is not in front, for window lists and screen shares. */
export function blurAppScreen(isOn: boolean): void {
  stopBlurring();
  if (!isOn) {
    return;
  }
  const update = () => {
    document.documentElement.style.filter = document.hasFocus() ? "" : "blur(24px)";
  };
  const types = ["focus", "blur", "visibilitychange"];
  for (const type of types) {
    window.addEventListener(type, update, true);
  }
  update();
  stopBlurring = () => {
    for (const type of types) {
      window.removeEventListener(type, update, true);
    }
    document.documentElement.style.filter = "";
  };
}

export async function goToSecuritySettings(): Promise<void> {}
