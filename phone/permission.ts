type Answer = "allow" | "allow once" | "refuse";

/** Whoever has refused so often isn't asked any more. */
const LAST_REFUSAL = 2;

/** What the app may do only if the person allows it. */
export function createPermission() {
  let answer: Answer | undefined;
  let refusals = 0;

  /** As `PermissionsService.kt` of expo-modules-core has it: only a first question is undetermined. */
  const read = () => ({
    status: answer === undefined ? "undetermined" : answer === "refuse" ? "denied" : "granted",
    granted: answer !== undefined && answer !== "refuse",
    canAskAgain: refusals < LAST_REFUSAL,
    expires: "never",
  });

  return {
    read,
    /** What the person says when the system next asks them. */
    nextAnswer: "allow" as Answer,
    ask() {
      if (refusals < LAST_REFUSAL) {
        answer = this.nextAnswer;
        refusals = answer === "refuse" ? refusals + 1 : 0;
      }
      return read();
    },
    /** Only this time. */
    endWithApp() {
      if (answer === "allow once") {
        answer = "refuse";
      }
    },
  };
}
