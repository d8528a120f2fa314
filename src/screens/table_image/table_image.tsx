import { useEffect, useState } from "react";
import { Image, ScrollView } from "react-native";
import { useSelector } from "react-redux";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";
import { getDimensions } from "@/selectors/device";

interface Size {
  source: string;
  width: number;
  height: number;
}

/** A picture from a table, as wide as it is but no wider than the screen. */
export function TableImage({ imageSource }: ScreenProps["TableImage"]) {
  const { deviceWidth } = useSelector(getDimensions);
  const [size, setSize] = useState<Size>();
  useEffect(() => {
    const store = (width: number, height: number) => setSize({ source: imageSource, width, height });
    Image.getSize(imageSource, store, () => {});
  }, [imageSource]);
  if (size?.source !== imageSource) {
    return (
      <ThemedScreenContainer>
        <Loading />
      </ThemedScreenContainer>
    );
  }
  const scale = Math.min(1, deviceWidth / size.width);
  return (
    <ThemedScreenContainer>
      <ScrollView>
        <Image
          source={{ uri: imageSource }}
          style={{ width: size.width * scale, height: size.height * scale }}
          resizeMode="contain"
        />
      </ScrollView>
    </ThemedScreenContainer>
  );
}
