import type { StyleProp, TextStyle } from "react-native";
import { Navigator } from "@/components/navigator/navigator";
import type { IconName } from "@/components/vector_icon/glyphs";
import type { MessageDescriptor, RichMessageValues } from "@/i18n/message";

export interface OptionsModalItem {
  text: string | (MessageDescriptor & { values?: RichMessageValues });
  textStyle?: StyleProp<TextStyle>;
  /** A glyph of the "fontawesome" font. */
  icon?: IconName;
  /** Takes the place of the icon's own style. */
  iconStyle?: StyleProp<TextStyle>;
  /** Runs 100 ms after the tap. The modal stays open until someone closes it. */
  action?: () => void;
}

export interface OptionsModalProps {
  items: readonly OptionsModalItem[];
  onItemPress?: () => void;
  onCancelPress?: () => void;
}

/** A list of actions over the current screen. An action closes it by emitting NAVIGATION_CLOSE_MODAL. */
export const showOptionsModal = (passProps: OptionsModalProps): void =>
  Navigator.showModal({ screen: "OptionsModal", overlay: true, passProps });
