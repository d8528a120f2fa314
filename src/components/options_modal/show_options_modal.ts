import type { StyleProp, TextStyle } from "react-native";
import { Navigator } from "@/components/navigator/navigator";
import type { IconName } from "@/components/vector_icon/glyphs";
import type { ShownText } from "@/i18n/message";

export interface OptionsModalItem {
  text: ShownText;
  textStyle?: StyleProp<TextStyle>;
  icon?: IconName<"fontawesome">;
  /** Takes the place of the icon's own style. */
  iconStyle?: StyleProp<TextStyle>;
  /** Runs once the modal has gone, so that it may open something itself. */
  action?: () => void;
}

export interface OptionsModalProps {
  items: readonly OptionsModalItem[];
  onCancelPress?: () => void;
}

/** A list of actions over the current screen, which goes away with the choice. */
export const showOptionsModal = (passProps: OptionsModalProps): void =>
  Navigator.showModal({ screen: "OptionsModal", overlay: true, passProps });
