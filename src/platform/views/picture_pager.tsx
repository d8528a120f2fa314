import { StyleSheet, useWindowDimensions, View } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { Gallery, type VerticalPullOptions } from "react-native-zoom-toolkit";
import { type PicturePagerProps, PULL_AWAY_DISTANCE } from "./types/picture_pager";

/** Pages side by side, with pictures that zoom. */
export function PicturePager({
  pages,
  initialIndex,
  renderPage,
  onIndexChange,
  onSingleTap,
  onPullAway,
}: PicturePagerProps) {
  const { width, height } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  const whole = { width: width - left - right, height };
  const pull = ({ translateY, released }: VerticalPullOptions) => {
    "worklet";
    if (released && Math.abs(translateY) > PULL_AWAY_DISTANCE) {
      scheduleOnRN(onPullAway);
    }
  };
  return (
    <GestureHandlerRootView style={styles.all}>
      <Gallery
        data={[...pages]}
        keyExtractor={({ key }) => key}
        initialIndex={initialIndex}
        gap={2}
        maxScale={4}
        renderItem={({ isPicture }, index) =>
          isPicture ? renderPage(index) : <View style={whole}>{renderPage(index)}</View>
        }
        onIndexChange={onIndexChange}
        onTap={onSingleTap}
        onVerticalPull={pull}
      />
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({ all: { flex: 1 } });
