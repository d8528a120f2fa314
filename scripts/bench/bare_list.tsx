import { LegendList } from "@legendapp/list/react-native";
import { registerRootComponent } from "expo";
import { useState } from "react";
import { Pressable, Text, View } from "react-native";

declare global {
  interface Window {
    /** The texts of some channels, once the benchmark has brought them. */
    channels?: string[][];
  }
}

/** The texts of one channel after the other with nothing around them: what the toolkit itself takes. */
function BareList() {
  const [place, setPlace] = useState(-1);
  return (
    <View style={{ flex: 1 }}>
      <Pressable accessibilityRole="button" onPress={() => setPlace(place + 1)}>
        <Text>Next</Text>
      </Pressable>
      <LegendList
        key={place}
        data={window.channels?.[place] ?? []}
        renderItem={({ item }) => (
          <View role="article" style={{ paddingVertical: 8, paddingHorizontal: 12 }}>
            <Text style={{ fontSize: 15, lineHeight: 20 }}>{item}</Text>
          </View>
        )}
        keyExtractor={(_, index) => String(index)}
        estimatedItemSize={70}
        initialScrollAtEnd
        style={{ flex: 1 }}
      />
    </View>
  );
}

registerRootComponent(BareList);
