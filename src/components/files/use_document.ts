import { useState } from "react";
import { downloadFile, downloads } from "@/client/transfers";
import { alertAboutDownload, alertAboutFile } from "@/components/files/alert_about_file";
import { useDownloadProgress } from "@/components/files/use_download_progress";
import { useScreen } from "@/components/navigator/use_screen";
import { useSelector } from "@/components/store_hooks";
import { showToast } from "@/components/toast/toast";
import { DeviceTypes } from "@/model/constants/device";
import { getStoredName } from "@/model/files/file_utils";
import { getMediaType, isReadableText } from "@/model/files/preview_kind";
import type { FileInfoRecord } from "@/model/types/files";
import { openDocument } from "@/platform/files/document_viewer";
import { readText, remove, stat } from "@/platform/files/file_system";
import { canDownloadFilesOnMobile } from "@/selectors/general";
import { takeStep } from "@/utils/steps";
import { useTapGuard } from "@/utils/tap_guard";

/** The full ring shows for a moment before the document covers it. */
const HAND_OVER_MS = 2000;

interface DocumentHandle {
  /** Of its way to this device, from 0 to 100; nothing while it is not on its way. */
  progress: number | undefined;
  /** Opens the document, or changes one's mind while it is on its way. */
  press: () => void;
}

/** Fetches a document and shows it, or hands it to an app that can. */
export function useDocument(caption: string, data: FileInfoRecord): DocumentHandle {
  const { push } = useScreen();
  const canDownload = useSelector(canDownloadFilesOnMobile);
  const path = `${DeviceTypes.DOCUMENTS_PATH}/${getStoredName({ caption, data })}`;
  const progress = useDownloadProgress(path);
  const [isHandedOver, setIsHandedOver] = useState(false);
  const isText = isReadableText(data);
  const show = async () => {
    try {
      if (isText) {
        const content = (await readText(path)) ?? "";
        push({ screen: "TextPreview", title: caption, passProps: { content } });
        return;
      }
      const opened = await openDocument({ path, name: caption, type: getMediaType(data) });
      if (opened.place === "frame") {
        push({ screen: "DocumentPreview", title: caption, passProps: { uri: opened.uri, caption } });
      } else if (opened.place === "downloads") {
        showToast({ id: "mobile.downloader.android_complete" });
      }
    } catch {
      if (!isText) {
        alertAboutFile("noViewer", { fileType: data.extension.toUpperCase() });
      }
      await remove(path);
    }
  };

  const open = async () => {
    const way = takeStep();
    try {
      if (!(await stat(path))) {
        await downloadFile(data.id, DeviceTypes.DOCUMENTS_PATH, path);
        setIsHandedOver(true);
        await new Promise((resolve) => setTimeout(resolve, HAND_OVER_MS));
        setIsHandedOver(false);
      }
      // Otherwise it opens at once with the next press.
      if (!way.aborted) {
        await show();
      }
    } catch (error) {
      if (!way.aborted) {
        alertAboutDownload(error);
      }
    }
  };

  const press = useTapGuard(() => {
    if (!canDownload) {
      alertAboutFile("downloadsDisabled");
    } else if (progress !== undefined) {
      downloads.cancel(path);
    } else if (isHandedOver) {
      setIsHandedOver(false);
      // A text opens all the same.
      if (!isText) {
        takeStep();
      }
    } else {
      void open();
    }
  });
  return { progress: isHandedOver ? 100 : progress, press };
}
