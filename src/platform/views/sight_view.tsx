import { View, type ViewProps } from "react-native";

/** A view whose content need not be there while nobody sees it. */
export const SightView = (props: ViewProps) => <View {...props} />;
