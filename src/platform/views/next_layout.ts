import { LayoutAnimation } from "react-native";

/** Has everything glide to the place that it gets next. */
export const animateNextLayout = () => LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
