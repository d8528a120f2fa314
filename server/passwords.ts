/*
 * Hashes passwords with a random salt and scrypt, and computes time-based six-digit codes from a
 * base32 secret. Checking repeats the computation with the stored salt, or with the current time,
 * and compares the results.
 */
import { createHmac, randomBytes, scryptSync, timingSafeEqual } from "node:crypto";

export interface PasswordHash {
  salt: Buffer;
  hash: Buffer;
}

const HASH_LENGTH = 32;

export function hashPassword(password: string): PasswordHash {
  const salt = randomBytes(16);
  return { salt, hash: scryptSync(password, salt, HASH_LENGTH) };
}

export function isPassword(password: string, { salt, hash }: PasswordHash): boolean {
  // The comparison throws on buffers of different lengths, so a stored hash must have
  // `HASH_LENGTH` bytes.
  return timingSafeEqual(scryptSync(password, salt, HASH_LENGTH), hash);
}

const STEP_MS = 30_000;

/** The six digits that an authenticator app shows for a secret. */
export function authenticatorCode(secret: string, time = Date.now()): string {
  const counter = Buffer.alloc(8);
  counter.writeBigUInt64BE(BigInt(Math.floor(time / STEP_MS)));
  const digest = createHmac("sha1", decodeBase32(secret)).update(counter).digest();
  // The offset is at most 15, so the four bytes read from it end within the 20 of a SHA-1 digest.
  const offset = digest.readUInt8(digest.length - 1) & 0xf;
  return String((digest.readUInt32BE(offset) & 0x7fffffff) % 1_000_000).padStart(6, "0");
}

export function isAuthenticatorCode(code: string, secret: string, time = Date.now()): boolean {
  // The steps before and after also count, for clocks that differ a little.
  return [0, -STEP_MS, STEP_MS].some((shift) => authenticatorCode(secret, time + shift) === code);
}

const BASE32 = "ABCDEFGHIJKLMNOPQRSTUVWXYZ234567";

function decodeBase32(text: string): Buffer {
  const bytes: number[] = [];
  let bits = 0;
  let count = 0;
  for (const letter of text) {
    bits = (bits << 5) | BASE32.indexOf(letter);
    count += 5;
    if (count >= 8) {
      count -= 8;
      bytes.push((bits >> count) & 0xff);
      // Bits short of a byte wait for the next letter: two letters give 10 bits, so one byte and 2
      // bits left over.
      bits &= (1 << count) - 1;
    }
  }
  return Buffer.from(bytes);
}
