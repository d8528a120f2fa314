import { type ReactNode, useEffect, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { recallImage, useCachedImage } from "@/components/use_cached_image";
import { useTheme } from "@/components/use_theme";
import { MotionView } from "@/platform/views/motion_view";
import { Picture } from "@/platform/views/picture";

/** Whoever scrolls past sees only the thumbnail, and the picture itself is not fetched for them. */
const LOOK_MS = 300;
const FADE_MS = 300;
const VEILED = { opacity: 0.8 };
const CLEAR = { opacity: 0 };

interface ThumbnailFadeImageProps {
  /** A small picture to begin with. */
  thumbnailUri?: string;
  imageUri?: string;
  /** Gives the kept copy its extension. */
  filename?: string;
  /** The size is the caller's, so that nothing moves when the picture arrives. */
  style: StyleProp<ViewStyle>;
  /** Shows as long as there is no picture. */
  placeholder?: ReactNode;
  onError?: () => void;
}

/** A picture that shows blurred at first and then clears up. */
export function ThumbnailFadeImage({
  thumbnailUri,
  imageUri,
  filename,
  style,
  placeholder,
  onError,
}: ThumbnailFadeImageProps) {
  const { centerChannelBg } = useTheme();
  const thumbnail = useCachedImage(thumbnailUri, filename);
  const [lookedAt, setLookedAt] = useState<string>();
  const isWanted = !thumbnailUri || lookedAt === thumbnailUri || Boolean(imageUri && recallImage(imageUri));
  const image = useCachedImage(isWanted ? imageUri : undefined, filename);
  const [broken, setBroken] = useState<readonly string[]>([]);
  const [isVeiled, setIsVeiled] = useState(!image);
  useEffect(() => {
    if (thumbnail && !isWanted) {
      const timer = setTimeout(() => setLookedAt(thumbnailUri), LOOK_MS);
      return () => clearTimeout(timer);
    }
  }, [thumbnail, thumbnailUri, isWanted]);

  const shown = [image, thumbnail].find((location) => location && !broken.includes(location));
  return (
    <View style={[styles.box, style]}>
      {shown ? (
        <Picture
          key={shown}
          uri={shown}
          blurRadius={image ? undefined : 5}
          style={styles.whole}
          onError={() => {
            setBroken([...broken, shown]);
            onError?.();
          }}
        />
      ) : (
        placeholder
      )}
      {isVeiled && shown && thumbnail && (
        <MotionView
          pose={image ? CLEAR : VEILED}
          duration={FADE_MS}
          onRest={() => image && setIsVeiled(false)}
          pointerEvents="none"
          style={[StyleSheet.absoluteFill, { backgroundColor: centerChannelBg }]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: "hidden" },
  whole: { width: "100%", height: "100%" },
});
