import type { ReactElement, ReactNode, Ref } from "react";
import type { TextStyle } from "react-native";

export interface EmojiSection {
  key: string;
  title: string;
  /** The names of its emoji. */
  names: readonly string[];
}

/** Where an emoji is in the sheets that the app brings along. */
export interface SheetPlace {
  category: string;
  index: number;
}

export interface EmojiGridRef {
  /** Shows the section from its title on. */
  goToSection(place: number): void;
}

export interface EmojiGridProps {
  ref: Ref<EmojiGridRef>;
  sections: readonly EmojiSection[];
  /** Of the window. */
  width: number;
  titleStyle: TextStyle;
  /** Nothing for an emoji that only the server has. */
  findInSheet: (name: string) => SheetPlace | undefined;
  renderEmoji: (name: string) => ReactNode;
  onPress: (name: string) => void;
  /** The reader has come to another section. */
  onSection: (place: number) => void;
  /** The reader is about to see the end. */
  onEndNear: () => void;
  /** Stands below the last section. */
  footer?: ReactElement;
}
