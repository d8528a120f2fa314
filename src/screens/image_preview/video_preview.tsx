/*
 * Looks for a copy of a video on the device and shows either a player or the offer to download it.
 * When the download is done the same search runs again, finds the file and swaps in the player.
 * Player owns the state, time and duration, and connects the video view with its controls: events
 * from the view update the state, and the controls change it or seek through the ref.
 */
import { useEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { alertAboutFile } from "@/components/files/alert_about_file";
import { DeviceTypes } from "@/model/constants/device";
import { getLocalFilePathFromFile } from "@/model/files/file_utils";
import type { FileInfoRecord } from "@/model/types/files";
import { displayUri } from "@/platform/files/file_system";
import type { VideoRef } from "@/platform/views/types/video";
import { Video } from "@/platform/views/video";
import { FileDownloader } from "@/screens/image_preview/file_downloader";
import { type PlayerState, VideoControls } from "@/screens/image_preview/video_controls";

interface VideoPreviewProps {
  caption: string;
  data: FileInfoRecord;
  isCurrent: boolean;
  onFullScreen: (isFull: boolean) => void;
}

/** A video, which plays once the whole of it is on this device. */
export function VideoPreview({ caption, data, isCurrent, onFullScreen }: VideoPreviewProps) {
  const { localPath } = data;
  const path = getLocalFilePathFromFile(DeviceTypes.VIDEOS_PATH, { caption, data });
  /** Nothing as long as we look for a copy, and empty when there is none. */
  const [uri, setUri] = useState<string>();
  // The path that FileDownloader writes to is tried first, then the file's own local path. If
  // neither gives a URI the result is empty, which leads to the download.
  const find = async () =>
    setUri((await displayUri(path)) ?? (localPath && (await displayUri(localPath))) ?? "");
  // The void drops the promise, since an effect may return only a cleanup function or nothing.
  useEffect(() => void find(), [path, localPath]);
  // Drawing nothing during the search keeps the download button from flashing up for a video that
  // is already here.
  if (uri === undefined) {
    return null;
  }
  return (
    <View style={styles.page}>
      {uri ? (
        <Player uri={uri} isCurrent={isCurrent} onFullScreen={onFullScreen} />
      ) : (
        <FileDownloader fileId={data.id} directory={DeviceTypes.VIDEOS_PATH} path={path} onSuccess={find} />
      )}
    </View>
  );
}

function Player({
  uri,
  isCurrent,
  onFullScreen,
}: Pick<VideoPreviewProps, "isCurrent" | "onFullScreen"> & { uri: string }) {
  const video = useRef<VideoRef>(null);
  // Starts paused, so a page loaded beside the current one makes no sound.
  const [state, setState] = useState<PlayerState>("paused");
  const [duration, setDuration] = useState<number>();
  const [hasFailed, setHasFailed] = useState(false);
  const [time, setTime] = useState(0);
  const [isFull, setIsFull] = useState(false);
  // Set during render, so React renders again with the new state before it goes on to the
  // children. The condition is false by then, which prevents a loop. Coming back to the page
  // leaves the video paused.
  if (!isCurrent && state === "playing") {
    setState("paused");
  }
  // The pages beside the current one load too, and would speak over what the user looks at.
  useEffect(() => {
    // A failure on a neighbouring page waits until the user gets there. As hasFailed stays set,
    // the alert comes again at each return.
    if (hasFailed && isCurrent) {
      alertAboutFile("playbackFailed");
    }
  }, [hasFailed, isCurrent]);
  // The parent must hear of each change, because ImagePreview hides its bars by it.
  const fill = (isWanted: boolean) => {
    setIsFull(isWanted);
    onFullScreen(isWanted);
  };
  const seek = (place: number) => {
    // Moves the shown time at once. On a paused video nothing else would, as progress is ignored
    // unless the state is "playing".
    setTime(place);
    video.current?.seek(place);
  };
  return (
    <>
      <Video
        ref={video}
        uri={uri}
        isPaused={state !== "playing"}
        onLoad={setDuration}
        onProgress={(place) => state === "playing" && setTime(place)}
        onEnd={() => {
          // The end also gives up full screen, so that the bars around the video return. Progress
          // that arrives after this no longer moves the time.
          setState("ended");
          if (isFull) {
            fill(false);
          }
        }}
        onError={() => setHasFailed(true)}
      />
      <VideoControls
        state={state}
        isLoading={duration === undefined && !hasFailed}
        time={time}
        duration={duration ?? 0}
        onPlayPause={() => setState(state === "playing" ? "paused" : "playing")}
        onReplay={() => {
          // Goes back to the start before the state lets the video run again.
          seek(0);
          setState("playing");
        }}
        onSeek={seek}
        onFullScreen={() => fill(!isFull)}
      />
    </>
  );
}

const styles = StyleSheet.create({ page: { width: "100%", height: "100%" } });
