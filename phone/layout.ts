/*
 * Works out the place and size of views with Yoga. For each root, build makes a tree of nodes
 * beside the tree of views, and style carries the props over through three tables of setters. Yoga
 * then calculates, and read walks both trees in step to collect the frames by tag. build and read
 * must agree on which views have child nodes, which is why both ask isText.
 */
import Yoga, {
  Align,
  Direction,
  Display,
  Edge,
  FlexDirection,
  Gutter,
  Justify,
  MeasureMode,
  type Node,
  Overflow,
  PositionType,
  Wrap,
} from "yoga-layout";
import { textOf, type View } from "./view";

/**
 * As Yoga reports them, x and y count from the parent's corner; a place on the screen is the sum
 * along the ancestors.
 */
export interface Frame {
  x: number;
  y: number;
  width: number;
  height: number;
}

type Length = number | `${number}%`;

/** Any font will do: only the room that a text takes counts. */
const LETTER_WIDTH = 0.5;
const LINE_HEIGHT = 1.3;
const FONT_SIZE = 14;

/**
 * The keys are pieces of prop names. "Top" yields marginTop, paddingTop, top and borderTopWidth,
 * while the empty key yields margin, padding, inset and borderWidth.
 */
const SIDES = {
  "": Edge.All,
  Top: Edge.Top,
  Bottom: Edge.Bottom,
  // As the toolkit has it, which turns them around with the rest.
  Left: Edge.Start,
  Right: Edge.End,
  Start: Edge.Start,
  End: Edge.End,
  Horizontal: Edge.Horizontal,
  Vertical: Edge.Vertical,
};

const ALIGN: Record<string, Align> = {
  baseline: Align.Baseline,
  center: Align.Center,
  "flex-end": Align.FlexEnd,
  "flex-start": Align.FlexStart,
  stretch: Align.Stretch,
};

/**
 * A plain "column" needs no entry, since it is what the lookup falls back to.
 */
const DIRECTION: Record<string, FlexDirection> = {
  "column-reverse": FlexDirection.ColumnReverse,
  row: FlexDirection.Row,
  "row-reverse": FlexDirection.RowReverse,
};

const JUSTIFY: Record<string, Justify> = {
  center: Justify.Center,
  "flex-end": Justify.FlexEnd,
  "space-around": Justify.SpaceAround,
  "space-between": Justify.SpaceBetween,
};

const OVERFLOW: Record<string, Overflow> = { hidden: Overflow.Hidden, scroll: Overflow.Scroll };

/** What is not among the words is the engine's own choice. */
const WORDS: Record<string, (node: Node, word: string) => void> = {
  alignItems: (node, word) => node.setAlignItems(ALIGN[word] ?? Align.Stretch),
  alignSelf: (node, word) => node.setAlignSelf(ALIGN[word] ?? Align.Auto),
  display: (node, word) => node.setDisplay(word === "none" ? Display.None : Display.Flex),
  flexDirection: (node, word) => node.setFlexDirection(DIRECTION[word] ?? FlexDirection.Column),
  flexWrap: (node, word) => node.setFlexWrap(word === "wrap" ? Wrap.Wrap : Wrap.NoWrap),
  justifyContent: (node, word) => node.setJustifyContent(JUSTIFY[word] ?? Justify.FlexStart),
  overflow: (node, word) => node.setOverflow(OVERFLOW[word] ?? Overflow.Visible),
  position: (node, word) =>
    node.setPositionType(word === "absolute" ? PositionType.Absolute : PositionType.Relative),
};

const LENGTHS: Record<string, (node: Node, value: Length) => void> = {
  flexBasis: (node, value) => node.setFlexBasis(value),
  width: (node, value) => node.setWidth(value),
  height: (node, value) => node.setHeight(value),
  minWidth: (node, value) => node.setMinWidth(value),
  minHeight: (node, value) => node.setMinHeight(value),
  maxWidth: (node, value) => node.setMaxWidth(value),
  maxHeight: (node, value) => node.setMaxHeight(value),
  gap: (node, value) => node.setGap(Gutter.All, value),
  rowGap: (node, value) => node.setGap(Gutter.Row, value),
  columnGap: (node, value) => node.setGap(Gutter.Column, value),
  ...Object.fromEntries(
    Object.entries(SIDES).flatMap(([side, edge]) => [
      [`margin${side}`, (node: Node, value: Length) => node.setMargin(edge, value)],
      [`padding${side}`, (node: Node, value: Length) => node.setPadding(edge, value)],
      [side ? side.toLowerCase() : "inset", (node: Node, value: Length) => node.setPosition(edge, value)],
    ]),
  ),
};

/**
 * These take bare numbers; a percentage never gets here.
 */
const NUMBERS: Record<string, (node: Node, value: number) => void> = {
  aspectRatio: (node, value) => node.setAspectRatio(value),
  flex: (node, value) => node.setFlex(value),
  flexGrow: (node, value) => node.setFlexGrow(value),
  flexShrink: (node, value) => node.setFlexShrink(value),
  ...Object.fromEntries(
    Object.entries(SIDES).map(([side, edge]) => [
      `border${side}Width`,
      (node: Node, value: number) => node.setBorder(edge, value),
    ]),
  ),
};

/**
 * So 12 and "50%" are lengths, while "row" is not and goes to WORDS.
 */
const isLength = (value: unknown): value is Length =>
  typeof value === "number" || (typeof value === "string" && value.endsWith("%"));

function style(node: Node, props: View["props"]): void {
  // Names that no table knows, such as colours, are passed over.
  for (const [name, value] of Object.entries(props)) {
    // A number is tried in both tables, because a prop's name does not tell which one holds it. No
    // name stands in both, so at most one setter runs.
    if (typeof value === "number") {
      NUMBERS[name]?.(node, value);
    }
    if (isLength(value)) {
      LENGTHS[name]?.(node, value);
    } else if (typeof value === "string") {
      WORDS[name]?.(node, value);
    }
  }
}

/**
 * For 40 letters at size 14 the whole is 40 * 14 * 0.5 = 280. In a room of 100 that makes
 * ceil(2.8) = 3 lines, so the result is 100 wide and 3 * 18.2 = 54.6 high. Empty text is 0 wide
 * but keeps the height of one line.
 */
function measureText(view: View, width: number, mode: number) {
  const { fontSize = FONT_SIZE, lineHeight } = view.props as { fontSize?: number; lineHeight?: number };
  const whole = textOf(view).length * fontSize * LETTER_WIDTH;
  // Without a limit the text takes a single line, and the given width must not be used.
  const room = mode === MeasureMode.Undefined ? whole : width;
  // The inner max avoids dividing by zero when the text is empty or there is no width.
  const lines = Math.max(1, Math.ceil(whole / Math.max(room, 1)));
  return { width: Math.min(whole, room), height: lines * (lineHeight ?? fontSize * LINE_HEIGHT) };
}

const isText = ({ kind }: View) => kind === "RCTText" || kind === "AndroidTextInput";

function build(view: View): Node {
  const node = Yoga.Node.create();
  style(node, view.props);
  if (isText(view)) {
    // Yoga allows no children on a node that has a measure function, so what is nested in a text
    // counts through textOf alone and gets no frame of its own.
    node.setMeasureFunc((width, mode) => measureText(view, width, mode));
  } else {
    for (const [index, child] of view.children.entries()) {
      node.insertChild(build(child), index);
    }
  }
  return node;
}

function read(view: View, node: Node, frames: Map<number, Frame>): void {
  const { left, top, width, height } = node.getComputedLayout();
  frames.set(view.tag, { x: left, y: top, width, height });
  if (!isText(view)) {
    for (const [index, child] of view.children.entries()) {
      // Relies on build having inserted the children in this same order.
      read(child, node.getChild(index), frames);
    }
  }
}

/** Where everything comes to lie, as the toolkit's own engine sees it. */
export function layOut(
  views: readonly View[],
  { width, height }: { width: number; height: number },
  isMirrored: boolean,
): Map<number, Frame> {
  const frames = new Map<number, Frame>();
  for (const view of views) {
    // Each root is laid out by itself against the full size, so several roots overlap instead of
    // pushing each other aside.
    const node = build(view);
    // The direction decides what the Start and End edges mean: mirrored, marginLeft applies on the
    // right.
    node.calculateLayout(width, height, isMirrored ? Direction.RTL : Direction.LTR);
    read(view, node, frames);
    // Yoga's nodes live outside of the garbage collector's reach and must be freed by hand, with
    // their children, once the frames have been read.
    node.freeRecursive();
  }
  return frames;
}
