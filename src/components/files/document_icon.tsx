/*
 * Shows the type icon of a document, and puts a ring around it while a progress is given. The
 * outer size is the same in both cases, so the layout around it doesn't jump when a download
 * starts or ends.
 */
import { FileTypeIcon } from "@/components/files/file_type_icon";
import { ProgressRing } from "@/components/progress_ring";
import { changeOpacity } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { FileInfoRecord } from "@/model/types/files";

/**
 * Taken from the size of the inner icon: 80 - 28 = 52, which still holds the default icon of 47.
 */
const ROOM_FOR_RING = 28;

interface DocumentIconProps {
  file: FileInfoRecord;
  /** From 0 to 100 while the document is on its way. */
  progress?: number;
  backgroundColor?: string;
  iconSize?: number;
  size?: number;
}

/** The kind of a document, and how much of it is here. */
export function DocumentIcon({
  file,
  progress,
  backgroundColor,
  iconSize = 47,
  size = 80,
}: DocumentIconProps) {
  const { centerChannelColor, linkColor } = useTheme();
  const { formatMessage } = useFormatter();
  const icon = { file, backgroundColor, iconSize };
  // Compared with undefined because 0 is a progress too and must show the ring.
  if (progress === undefined) {
    return <FileTypeIcon {...icon} size={size} />;
  }
  return (
    <ProgressRing
      label={formatMessage({ id: "mobile.downloader.downloading" })}
      progress={progress}
      size={size}
      color={linkColor}
      trackColor={changeOpacity(centerChannelColor, 0.5)}
    >
      <FileTypeIcon {...icon} size={size - ROOM_FOR_RING} />
    </ProgressRing>
  );
}
