/*
 * Shows a set of files as pages to swipe through, with bars and a save menu lying over them, and
 * keeps the state that these parts share. The pager reports the current page, and from that index
 * follow the title, the place, the caption and the file to be saved. Closing takes two steps: the
 * screen first fades out, and the modal is dismissed when the fade has come to rest.
 */
import { lazy, Suspense, useLayoutEffect, useState } from "react";
import { StyleSheet } from "react-native";
import { Loading } from "@/components/loading";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useBackKey, useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { MotionView } from "@/platform/views/motion_view";
import { StatusBarVisibility } from "@/platform/views/status_bar";
import { AndroidDownloader } from "@/screens/image_preview/android_downloader";
import { PreviewBars } from "@/screens/image_preview/preview_bars";
import { PreviewPage } from "@/screens/image_preview/preview_page";
import { canDownloadFilesOnMobile } from "@/selectors/general";
import { fetchScript } from "@/utils/fetch_script";

/**
 * React's lazy expects a module with a default export, so the named PicturePager is wrapped in
 * one. The script is fetched when the pager is first rendered, and Suspense shows the spinner
 * until then.
 */
const PicturePager = lazy(async () => {
  const view = await fetchScript(() => import("@/platform/views/picture_pager"));
  return { default: view.PicturePager };
});

const FADE_MS = 300;
const AWAY = { opacity: 0 };

/** The files of a post, or a picture from its text, one to a page and as large as the window. */
export function ImagePreview({ files, index: firstIndex }: ScreenProps["ImagePreview"]) {
  const { dismissModal, setTitle } = useScreen();
  const { formatMessage } = useFormatter();
  const canDownload = useSelector(canDownloadFilesOnMobile);
  const [index, setIndex] = useState(firstIndex);
  const [isOpen, setIsOpen] = useState(true);
  const [hasBars, setHasBars] = useState(true);
  const [hasMenu, setHasMenu] = useState(false);
  // Undefined when index lies outside the list, as with an empty one. The title then falls back,
  // and the menu is left out.
  const file = files[index];

  // With || an empty caption also gets the default title, which ?? would not do.
  const title = file?.caption || formatMessage({ id: "mobile.routes.tableImage", defaultMessage: "Image" });
  useLayoutEffect(() => setTitle(title), [title]);

  // Only starts the fade; onRest below does the dismissing.
  const close = () => setIsOpen(false);
  useScreenEvents({ backPress: close });
  // The value returned is hasMenu as it was at the press, since the new state shows only in the
  // next render: true when there was a menu to close, else false.
  useBackKey(() => {
    setHasMenu(false);
    return hasMenu;
  });
  // Any change of the bars closes the menu too, so it doesn't stay behind without the header it
  // hangs from.
  const showBars = (isShown: boolean) => {
    setHasBars(isShown);
    setHasMenu(false);
  };
  return (
    <MotionView
      style={styles.screen}
      pose={isOpen ? {} : AWAY}
      from={AWAY}
      duration={FADE_MS}
      onRest={() => {
        // The fade on opening can come to rest as well, and without this check that would dismiss
        // the screen at once.
        if (!isOpen) {
          void dismissModal();
        }
      }}
    >
      <StatusBarVisibility isHidden={!hasBars} />
      <Suspense fallback={<Loading color="white" />}>
        <PicturePager
          pages={files.map(({ source }, page) => ({ key: String(page), isPicture: source !== undefined }))}
          initialIndex={firstIndex}
          renderPage={(page) => (
            <PreviewPage
              file={files[page]}
              isCurrent={page === index}
              onFullScreen={(isFull) => showBars(!isFull)}
            />
          )}
          onIndexChange={setIndex}
          onSingleTap={() => showBars(!hasBars)}
          onPullAway={close}
          previousLabel={formatMessage({
            id: "mobile.image_preview.previous",
            defaultMessage: "Previous file",
          })}
          nextLabel={formatMessage({ id: "mobile.image_preview.next", defaultMessage: "Next file" })}
        />
      </Suspense>
      <PreviewBars
        place={`${index + 1}/${files.length}`}
        caption={file?.caption}
        isShown={hasBars}
        onClose={close}
        onMenuPress={file && canDownload ? () => setHasMenu(!hasMenu) : undefined}
      />
      {file && hasMenu && <AndroidDownloader file={file} onStep={() => showBars(true)} />}
    </MotionView>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: "black" } });
