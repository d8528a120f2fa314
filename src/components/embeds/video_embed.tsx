/*
 * Shows a still picture of a video with a play sign on it, and opens the video's address when it
 * is pressed. Nothing is played here. If the address can't be opened, an alert gives the reason;
 * if the picture can't be loaded, the whole embed disappears.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Alert } from "@/components/alert_host/alert";
import { usePictureRoom } from "@/components/files/post_image";
import { ThumbnailFadeImage } from "@/components/files/thumbnail_fade_image";
import { Touchable } from "@/components/touchable";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { getYouTubeVideoId } from "@/model/links/url_utils";
import { BuildConfig } from "@/platform/build_config";
import { openUrl } from "@/platform/device/urls";
import { useTapGuard } from "@/utils/tap_guard";
import { toError } from "@/utils/to_error";

/** The author's picture and the edges of the window. */
const MARGIN = 78;
/**
 * An upper limit: a room of 250 gives a width of 250, a room of 600 gives 297.
 */
const MOST_WIDTH = 297;

/** The picture of a video of the outside service, which plays it there. */
export function VideoEmbed({ videoUrl }: { videoUrl: string }) {
  // Never goes back to false, so the embed stays away while it is mounted. LinkEmbed uses the
  // address as the key, which gives another video a fresh start.
  const [hasFailed, setHasFailed] = useState(false);
  const width = Math.min(MOST_WIDTH, usePictureRoom(MARGIN, false));
  const playYouTubeVideo = useTapGuard(async () => {
    // The await is needed here: without it a rejected promise would leave the try block unnoticed
    // and no alert would appear.
    try {
      await openUrl(videoUrl);
    } catch (error) {
      Alert.alert(
        { id: "mobile.youtube_playback_error.title" },
        { id: "mobile.youtube_playback_error.description", values: { details: toError(error).message } },
      );
    }
  });
  if (hasFailed) {
    return null;
  }
  // Both sizes of the picture lie under the same path, which ends in the video's id.
  const pictures = `${BuildConfig.VideoServicePictures}/${getYouTubeVideoId(videoUrl)}`;
  return (
    <Touchable
      label={{ id: "mobile.video_playback.play", defaultMessage: "Play" }}
      onPress={playYouTubeVideo}
      style={[styles.place, { width }]}
      pressedStyle={{ opacity: 0.7 }}
    >
      <ThumbnailFadeImage
        thumbnailUri={`${pictures}/default.jpg`}
        imageUri={`${pictures}/hqdefault.jpg`}
        style={StyleSheet.absoluteFill}
        onError={() => setHasFailed(true)}
      />
      <View style={styles.sign}>
        <VectorIcon type="material" name="play-arrow" size={36} style={styles.icon} />
      </View>
    </Touchable>
  );
}

/**
 * The picture fills the place absolutely and takes no part in the layout, so the sign alone is
 * centred. Its radius of 26 is half its side of 52, which makes it a circle.
 */
const styles = StyleSheet.create({
  place: {
    height: 150,
    maxWidth: "100%",
    marginVertical: 5,
    alignItems: "center",
    justifyContent: "center",
  },
  sign: {
    width: 52,
    height: 52,
    borderRadius: 26,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "rgba(0, 0, 0, 0.6)",
  },
  icon: { color: "white" },
});
