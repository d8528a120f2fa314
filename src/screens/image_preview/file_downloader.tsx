/*
 * Shows a box with a ring that first holds a download button, then the percentage with a way to
 * cancel, then a check mark. The transfer itself lives in the shared downloads under the file's
 * path; this component starts it, reads its progress and cancels it by that same path. After
 * success a timer lets the check mark stand before onSuccess tells the parent to go on.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, Text } from "react-native";
import type { CacheDirectory } from "@/client/file_cache";
import { downloadFile, downloads } from "@/client/transfers";
import { alertAboutDownload } from "@/components/files/alert_about_file";
import { useDownloadProgress } from "@/components/files/use_download_progress";
import { LocalizedText } from "@/components/localized_text";
import { ProgressRing } from "@/components/progress_ring";
import { useSelector } from "@/components/store_hooks";
import { Touchable } from "@/components/touchable";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { MotionView } from "@/platform/views/motion_view";
import { getDimensions } from "@/selectors/device";
import { useTapGuard } from "@/utils/tap_guard";

/** The check mark shows for a moment before what was fetched takes its place. */
const DONE_MS = 2000;
const SLIDE_MS = 400;

interface FileDownloaderProps {
  fileId: string;
  directory: CacheDirectory;
  path: string;
  onSuccess: () => void;
}

/** Offers to fetch a file, and shows how much of it is here. Whoever leaves gives it up. */
export function FileDownloader({ fileId, directory, path, onSuccess }: FileDownloaderProps) {
  const formatter = useFormatter();
  const { deviceHeight } = useSelector(getDimensions);
  // Undefined is read below as no transfer under way and brings up the download button, while 0
  // already counts as a running one.
  const arrived = useDownloadProgress(path);
  const [isDone, setIsDone] = useState(false);
  // Once isDone is set the ring stays full, whatever the progress hook reports. Before that 42.4
  // reads as 42, and 99.6 already rounds to 100, so the check mark can come slightly before the
  // transfer has resolved.
  const percent = isDone ? 100 : Math.round(arrived ?? 0);

  const fetchFile = async () => {
    try {
      await downloadFile(fileId, directory, path);
      // Reached only when downloadFile resolves, so a failure leads to the alert and never starts
      // the timer for onSuccess.
      setIsDone(true);
    } catch (error) {
      alertAboutDownload(error);
    }
  };
  /** One button takes the place of the other, under the finger of whoever taps twice. */
  const press = useTapGuard((act: () => unknown) => act());
  // The parent may pass a new onSuccess at each render, as VideoPreview does. As an effect event
  // the latest one gets called, without being a dependency that would start the timer over.
  const finish = useEffectEvent(onSuccess);
  useEffect(() => {
    if (isDone) {
      const timer = setTimeout(() => finish(), DONE_MS);
      // Leaving before the two seconds are over drops the timer, so onSuccess isn't called for a
      // page that has gone.
      return () => clearTimeout(timer);
    }
  }, [isDone]);
  // The cleanup runs on unmounting and also when path changes, and then it cancels the old path,
  // not the new one.
  useEffect(() => () => downloads.cancel(path), [path]);

  // The box slides up from half a window below its place. In a window 800 high its top rests at
  // 300, and with its height of 220 it ends at 520. The status line under the ring waits until
  // percent is above 0.
  return (
    <MotionView
      pose={{}}
      from={{ translateY: deviceHeight / 2 }}
      duration={SLIDE_MS}
      style={[styles.box, { top: deviceHeight / 2 - 100 }]}
    >
      <ProgressRing
        label={formatter.formatMessage({ id: "mobile.downloader.downloading" })}
        progress={percent}
        size={120}
        color="white"
        trackColor="rgba(255, 255, 255, 0.5)"
      >
        {arrived === undefined && !isDone ? (
          <Touchable onPress={() => press(fetchFile)} style={styles.start}>
            <VectorIcon type="material" name="file-download" size={40} style={styles.white} />
            <LocalizedText id="file_attachment.download" style={[styles.text, styles.white]} />
          </Touchable>
        ) : percent === 100 ? (
          <VectorIcon type="material" name="check" size={64} style={styles.white} />
        ) : (
          <>
            <Text style={[styles.percent, styles.white]}>{`${percent}%`}</Text>
            <Touchable onPress={() => press(() => downloads.cancel(path))} hitSlop={8} style={styles.cancel}>
              <LocalizedText id="channel_modal.cancel" style={[styles.text, styles.white]} />
            </Touchable>
          </>
        )}
      </ProgressRing>
      {percent > 0 && (
        <LocalizedText
          id={percent < 100 ? "mobile.downloader.downloading" : "mobile.downloader.complete"}
          style={[styles.status, styles.white]}
        />
      )}
    </MotionView>
  );
}

const styles = StyleSheet.create({
  box: {
    position: "absolute",
    alignSelf: "center",
    width: 236,
    height: 220,
    paddingTop: 30,
    alignItems: "center",
    borderRadius: 8,
    backgroundColor: "rgba(0, 0, 0, 0.8)",
  },
  start: { width: 112, height: 112, borderRadius: 56, alignItems: "center", justifyContent: "center" },
  percent: { fontSize: 24, fontWeight: "600" },
  cancel: { minHeight: 32, justifyContent: "center", paddingHorizontal: 12 },
  text: { fontSize: 14 },
  status: { marginTop: 14, fontSize: 14 },
  white: { color: "white" },
});
