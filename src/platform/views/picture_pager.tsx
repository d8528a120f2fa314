/*
 * Shows pages in a zooming gallery, with a second row laid over it for the pages that aren't
 * pictures. The gallery reports its scroll offset to a shared value, which shifts the row by as
 * much, so both move as one. Pictures get their gestures from the gallery; the pages in the row
 * have a responder of their own, which turns the gallery's page or pulls away.
 */
import { useRef, useState } from "react";
import { PanResponder, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import Animated, { useAnimatedStyle, useSharedValue } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { Gallery, type GalleryRefType, type VerticalPullOptions } from "react-native-zoom-toolkit";
import { type PicturePagerProps, PULL_AWAY_DISTANCE } from "./types/picture_pager";

/**
 * Counts both in the gallery and in the step of the row above it; if they differed, the two would
 * drift apart with every page.
 */
const GAP = 2;
/** How many pages beside the current one the gallery has ready. */
const PAGES_BESIDE = 2;
/** A finger that goes further presses nothing. */
const SWIPE_START = 10;
const SWIPE_DISTANCE = 30;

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
  // Without the insets at the sides, but over the full height.
  const whole = { width: width - left - right, height };
  const step = whole.width + GAP;
  const gallery = useRef<GalleryRefType>(null);
  const [index, setIndex] = useState(initialIndex);
  // Starts at the offset of the first page shown, so that the row is in place before the gallery
  // reports any scrolling. With pages 400 wide, page 3 is at 3 * 402 = 1206.
  const scroll = useSharedValue(initialIndex * step);
  const row = useAnimatedStyle(() => ({ transform: [{ translateX: -scroll.get() }] }));
  const pull = ({ translateY, released }: VerticalPullOptions) => {
    "worklet";
    // Up or down counts alike, and only once the finger has let go.
    if (released && Math.abs(translateY) > PULL_AWAY_DISTANCE) {
      // The worklet runs on the UI thread, from which the callback has to be handed over to the
      // JavaScript one.
      scheduleOnRN(onPullAway);
    }
  };
  // Made anew with each render, so the release handler knows the current index.
  const swipe = PanResponder.create({
    // Until the finger has gone this far, the touch stays with what is pressed inside the page.
    onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.hypot(dx, dy) > SWIPE_START,
    onPanResponderRelease(_, { dx, dy }) {
      // Sideways has to outweigh up and down: 40 across and 10 down turns the page, 40 across and
      // 50 down doesn't.
      if (Math.abs(dx) > Math.max(Math.abs(dy), SWIPE_DISTANCE)) {
        // A finger that goes left has a negative dx, which leads to the next page.
        gallery.current?.setIndex(index - Math.sign(dx));
      } else if (Math.abs(dy) > PULL_AWAY_DISTANCE) {
        onPullAway();
      }
    },
  });
  return (
    <GestureHandlerRootView style={styles.all}>
      <Gallery
        ref={gallery}
        data={[...pages]}
        keyExtractor={({ key }) => key}
        initialIndex={initialIndex}
        gap={GAP}
        maxScale={4}
        renderItem={({ isPicture }, page) => (isPicture ? renderPage(page) : <View style={whole} />)}
        onScroll={(place) => {
          "worklet";
          scroll.set(place);
        }}
        onIndexChange={(next) => {
          setIndex(next);
          onIndexChange(next);
        }}
        onTap={onSingleTap}
        onVerticalPull={pull}
      />
      {/* The gallery keeps every finger from its pages. What can be pressed lies over it, and moves along. */}
      <Animated.View
        style={[styles.over, { width: pages.length * step, height }, row]}
        pointerEvents="box-none"
      >
        {pages.map(({ key, isPicture }, page) =>
          isPicture || Math.abs(page - index) > PAGES_BESIDE ? null : (
            <View
              key={key}
              style={[styles.over, styles.page, whole, { left: page * step }]}
              {...swipe.panHandlers}
            >
              <Pressable accessible={false} focusable={false} style={whole} onPress={onSingleTap}>
                {renderPage(page)}
              </Pressable>
            </View>
          ),
        )}
      </Animated.View>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({
  all: { flex: 1 },
  over: { position: "absolute", top: 0, left: 0 },
  // Fingers go through a page without a colour, and reach the gallery, too.
  page: { backgroundColor: "black" },
});
