import { type ReactNode, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { previewImageAtIndex } from "@/components/files/preview_image";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useCachedImage } from "@/components/use_cached_image";
import { useImageSize } from "@/components/use_image_size";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { calculateDimensions, isGifTooLarge } from "@/model/files/image_size";
import type { ImageMetadataRecord } from "@/model/types/posts";
import { Picture } from "@/platform/views/picture";
import { getDimensions } from "@/selectors/device";
import type { StoreState } from "@/state/types/store";
import { useTapGuard } from "@/utils/tap_guard";

/** What the bar beside a reply takes from its pictures. */
const REPLY_MARGIN = 13;

/** The place of a picture of unknown size. */
const UNKNOWN_HEIGHT = 150;

const getShorterSide = (state: StoreState): number => {
  const { deviceWidth, deviceHeight } = getDimensions(state);
  return Math.min(deviceWidth, deviceHeight);
};

/** How wide a picture in a post can be, with that margin from one edge of the window to the other. */
export const usePictureRoom = (margin: number, isReplyPost: boolean): number =>
  Math.max(0, useSelector(getShorterSide) - margin - (isReplyPost ? REPLY_MARGIN : 0));

export function BrokenImageIcon({ label }: { label: string }) {
  const { centerChannelColor } = useTheme();
  return (
    <Text role="img" aria-label={label}>
      <VectorIcon
        type="material"
        name="broken-image"
        size={24}
        style={{ color: changeOpacity(centerChannelColor, 0.5) }}
      />
    </Text>
  );
}

interface PostImageProps {
  uri: string;
  /** What the server knows of the picture. With it the picture takes its room before it arrives. */
  metadata?: Partial<ImageMetadataRecord>;
  /** See `usePictureRoom`. */
  room: number;
  caption: string;
  /** What there is to see; the caption unless given. */
  label?: string;
  /** Keeps a place for the picture while its size is unknown. */
  isExpected?: boolean;
  isFramed?: boolean;
  /** Shows within the place of a picture that can't be had; an icon unless given. */
  fallback?: ReactNode;
  /** Shows instead of a picture that can't be had, and leaves nothing of its place. */
  substitute?: ReactNode;
  onLongPress?: () => void;
}

/** A picture that a post shows but that is none of its files. A tap shows it in full. */
export function PostImage({
  uri,
  metadata,
  room,
  caption,
  label,
  isExpected = false,
  isFramed = false,
  fallback = <BrokenImageIcon label={label || caption} />,
  substitute,
  onLongPress,
}: PostImageProps) {
  const { centerChannelColor } = useTheme();
  const location = useCachedImage(uri);
  const { size, hasFailed } = useImageSize(location, metadata);
  const [broken, setBroken] = useState<string>();
  const preview = useTapGuard(() => previewImageAtIndex([{ caption, source: { uri }, dimensions: size }], 0));
  if (isGifTooLarge(metadata)) {
    return null;
  }
  const isBroken = hasFailed || (location !== undefined && location === broken);
  if (isBroken && substitute !== undefined) {
    return substitute;
  }
  const frame = isFramed && { borderWidth: 1, borderColor: changeOpacity(centerChannelColor, 0.1) };
  const shown = calculateDimensions(size?.height, size?.width, room);
  if (!shown?.width) {
    const content = isBroken && fallback;
    const place = [styles.box, frame, { width: room, height: UNKNOWN_HEIGHT }];
    return isExpected ? <View style={place}>{content}</View> : content;
  }
  const { width, height } = shown;
  // A picture like a thread is narrower than its frame, which would grow with it.
  const box = [styles.box, frame, { width, maxHeight: height, aspectRatio: width / height }];
  if (isBroken) {
    return <View style={box}>{fallback}</View>;
  }
  return (
    <Touchable
      label={label || caption}
      onPress={preview}
      onLongPress={onLongPress}
      style={box}
      pressedStyle={{ opacity: 0.7 }}
    >
      {location && (
        <Picture
          uri={location}
          resizeMode="contain"
          style={styles.picture}
          onError={() => setBroken(location)}
        />
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  box: { maxWidth: "100%", alignItems: "center", justifyContent: "center" },
  picture: { width: "100%", height: "100%" },
});
