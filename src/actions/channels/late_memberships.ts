/** Questions about the user's memberships are numbered. */
let lastAsked = 0;
let lastOutdated = 0;

/** Memberships have changed, or may have, which the answers that are on their way need not know. */
export function outdateMemberships(): void {
  lastOutdated = lastAsked;
}

/** Asks again when the answer may be older than what is known by now. */
export async function askForMemberships<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  lastAsked += 1;
  const number = lastAsked;
  const answer = await ask();
  return number > lastOutdated ? answer : askForMemberships(ask);
}
