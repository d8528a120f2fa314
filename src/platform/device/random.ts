/*
 * Draws the bytes from the system's cryptographic generator through expo-crypto.
 */
import { getRandomBytes } from "expo-crypto";

export function randomBytes(length: number): Uint8Array {
  return getRandomBytes(length);
}
