/**
 * Has no third state for the moments between the two.
 */
export type AppStateName = "active" | "background";
