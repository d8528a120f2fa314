/** What the toolkit has had drawn. */
export interface View {
  tag: number;
  /** The system's name for such views. */
  kind: string;
  /** Its style among them. */
  props: Record<string, unknown>;
  children: readonly View[];
  /** By which the toolkit knows it in events. */
  handle: unknown;
}

/** The id of a view that lies over all beside it, for a library that follows fingers itself. */
export const TAKES_TOUCHES = "takes-touches";

/** As browsers call them, and so the browser tests. */
const ROLES: Record<string, string> = {
  AndroidTextInput: "textbox",
  RCTText: "text",
  header: "heading",
};

export function textOf({ props, children }: View): string {
  return typeof props.text === "string" && children.length === 0 ? props.text : children.map(textOf).join("");
}

export function roleOf({ kind, props }: View): string {
  const role = String(props.accessibilityRole ?? props.role ?? kind);
  return ROLES[role] ?? role;
}

export const nameOf = (view: View): string =>
  String(view.props.accessibilityLabel ?? view.props.placeholder ?? textOf(view));

export const isDisabled = ({ props }: View): boolean => Object(props.accessibilityState).disabled === true;

const heightOf = ({ props }: View): number => Number(props.zIndex ?? 0);

/** A view and all that lies in it, as far as a person can reach it, from back to front. */
export function reach(view: View): View[] {
  const { kind, props, children } = view;
  if (props.importantForAccessibility === "no-hide-descendants" || props.display === "none") {
    return [];
  }
  const open = kind === "RNSScreenStack" ? children.slice(-1) : children;
  const upwards = open.toSorted((one, other) => heightOf(one) - heightOf(other));
  return [view, ...upwards.flatMap(reach)];
}
