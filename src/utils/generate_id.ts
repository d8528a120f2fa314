import { randomBytes } from "@/platform/device/random";

/** An id for what the server has not named yet: "uid" and a version 4 UUID. */
export function generateId(): string {
  const digits = Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, "0")).join("");
  const variant = "89ab"[Number.parseInt(digits.charAt(16), 16) % 4];
  return `uid${[
    digits.slice(0, 8),
    digits.slice(8, 12),
    `4${digits.slice(13, 16)}`,
    `${variant}${digits.slice(17, 20)}`,
    digits.slice(20),
  ].join("-")}`;
}
