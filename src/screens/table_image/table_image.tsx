import { ScrollView } from "react-native";
import { BrokenImageIcon } from "@/components/files/post_image";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useCachedImage } from "@/components/use_cached_image";
import { useImageSize } from "@/components/use_image_size";
import { toPictureName } from "@/model/files/file_utils";
import { Picture } from "@/platform/views/picture";

/** A picture from a table, as wide as it is but no wider than the screen, which may be a card. */
export function TableImage({ imageSource }: ScreenProps["TableImage"]) {
  const location = useCachedImage(imageSource);
  const { size, hasFailed } = useImageSize(location);
  const label = toPictureName(imageSource);
  if (hasFailed) {
    return <BrokenImageIcon label={label} />;
  }
  if (!location || !size) {
    return <Loading />;
  }
  const { width, height } = size;
  return (
    <ScrollView>
      <Picture
        uri={location}
        label={label}
        // On a phone, a greatest width alone would leave it its height.
        style={{ width: "100%", maxWidth: width, maxHeight: height, aspectRatio: width / height }}
      />
    </ScrollView>
  );
}
