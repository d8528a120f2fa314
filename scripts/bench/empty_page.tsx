/*
 * Registers a page that shows one line of text.
 */
import { registerRootComponent } from "expo";
import { Text } from "react-native";

registerRootComponent(() => <Text role="note">An empty page</Text>);
