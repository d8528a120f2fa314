import { type ReactNode, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useSelector } from "react-redux";
import { previewImageAtIndex } from "@/components/files/preview_image";
import { changeOpacity } from "@/components/theme_helpers";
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

const getShorterSide = (state: StoreState): number => {
  const { deviceWidth, deviceHeight } = getDimensions(state);
  return Math.min(deviceWidth, deviceHeight);
};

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
  /** What lies beside the picture, from one edge of the window to the other. */
  margin: number;
  isReplyPost: boolean;
  caption: string;
  /** What there is to see; the caption unless given. */
  label?: string;
  /** In the place of a picture that can't be had. */
  fallback?: ReactNode;
  onLongPress?: () => void;
}

/** A picture that a post shows but that is none of its files. A tap shows it in full. */
export function PostImage({
  uri,
  metadata,
  margin,
  isReplyPost,
  caption,
  label,
  fallback,
  onLongPress,
}: PostImageProps) {
  const room = useSelector(getShorterSide) - margin - (isReplyPost ? REPLY_MARGIN : 0);
  const location = useCachedImage(uri);
  const { size, hasFailed } = useImageSize(location, metadata);
  const [broken, setBroken] = useState<string>();
  const preview = useTapGuard(() => previewImageAtIndex([{ caption, source: { uri }, dimensions: size }], 0));
  if (isGifTooLarge(metadata)) {
    return null;
  }
  const shown = calculateDimensions(size?.height, size?.width, Math.max(0, room));
  if (!shown?.width) {
    return hasFailed && fallback;
  }
  const { width, height } = shown;
  const box = [styles.box, { width, aspectRatio: width / height }];
  if (location && location === broken) {
    return <View style={box}>{fallback}</View>;
  }
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label || caption}
      onPress={preview}
      onLongPress={onLongPress}
      style={({ pressed }) => [box, pressed && styles.pressed]}
    >
      {location && (
        <Picture
          uri={location}
          resizeMode="contain"
          style={styles.picture}
          onError={() => setBroken(location)}
        />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: { maxWidth: "100%", alignItems: "center", justifyContent: "center" },
  pressed: { opacity: 0.7 },
  picture: { width: "100%", height: "100%" },
});
