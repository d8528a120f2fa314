import { ScrollView } from "react-native";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useSelector } from "@/components/store_hooks";
import { useCachedImage } from "@/components/use_cached_image";
import { useImageSize } from "@/components/use_image_size";
import { toPictureName } from "@/model/files/file_utils";
import { Picture } from "@/platform/views/picture";
import { getDimensions } from "@/selectors/device";

/** A picture from a table, as wide as it is but no wider than the screen. */
export function TableImage({ imageSource }: ScreenProps["TableImage"]) {
  const { deviceWidth } = useSelector(getDimensions);
  const location = useCachedImage(imageSource);
  const { size } = useImageSize(location);
  if (!location || !size) {
    return <Loading />;
  }
  const scale = Math.min(1, deviceWidth / size.width);
  return (
    <ScrollView>
      <Picture
        uri={location}
        label={toPictureName(imageSource)}
        style={{ width: size.width * scale, height: size.height * scale }}
      />
    </ScrollView>
  );
}
