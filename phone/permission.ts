type Answer = "allow" | "allow once" | "refuse";

/** Whoever has refused so often isn't asked any more. */
const LAST_REFUSAL = 2;

/** What the app may do only if the person allows it. */
export function createPermission() {
  /** What the person says when the system next asks them; else they allow it. */
  const answers: Answer[] = [];
  let last: Answer | undefined;
  let refusals = 0;

  /** As `PermissionsService.kt` of expo-modules-core has it: only a first question is undetermined. */
  const read = () => ({
    status: last === undefined ? "undetermined" : last === "refuse" ? "denied" : "granted",
    granted: last !== undefined && last !== "refuse",
    canAskAgain: refusals < LAST_REFUSAL,
    expires: "never",
  });

  return {
    answers,
    read,
    ask() {
      if (refusals < LAST_REFUSAL) {
        last = answers.shift() ?? "allow";
        refusals = last === "refuse" ? refusals + 1 : 0;
      }
      return read();
    },
    endWithApp() {
      if (last === "allow once") {
        last = "refuse";
      }
    },
  };
}
