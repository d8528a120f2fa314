type FamilyRecord<Stem extends string> = `${Stem}_${"REQUEST" | "SUCCESS" | "FAILURE"}`;

/** A table in which every name stands for itself, so that a misspelt name does not compile. */
type ActionTypeTable<Name extends string> = { readonly [N in Name]: N };

/**
 * A family is the three records of one remote operation: its stem followed by _REQUEST, _SUCCESS and _FAILURE. What a
 * record carries is said in `state/types/action_fields.ts`.
 */
export function actionTypes<const Stem extends string = never, const Name extends string = never>(names: {
  families?: readonly Stem[];
  records: readonly Name[];
}): ActionTypeTable<FamilyRecord<Stem> | Name> {
  const families = (names.families ?? []).flatMap((stem) => [
    `${stem}_REQUEST`,
    `${stem}_SUCCESS`,
    `${stem}_FAILURE`,
  ]);
  return Object.fromEntries([...families, ...names.records].map((name) => [name, name])) as ActionTypeTable<
    FamilyRecord<Stem> | Name
  >;
}
