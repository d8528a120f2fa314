import { useEffect, useEffectEvent, useRef } from "react";
import { getCookies } from "../network/cookies.web";
import type { SignOnPagesProps } from "./types/sign_on_pages";

const WINDOW = "popup,width=480,height=720";
const LOOK_EVERY_MS = 300;

/** Nothing while the window shows somebody else's page, or is loading one. */
function readDocument(pages: Window): Document | undefined {
  try {
    return pages.document.readyState === "complete" ? pages.document : undefined;
  } catch {
    return undefined;
  }
}

/** The pages have a window of their own, since those who vouch for people refuse to be shown in a frame. */
export function SignOnPages({ url, canAnswer, onAnswer, renderWaiting }: SignOnPagesProps) {
  const opened = useRef<Window>(null);
  const lastRead = useRef<Document>(undefined);

  const showPages = () => {
    if (opened.current?.closed === false) {
      opened.current.focus();
      return;
    }
    const pages = window.open("", "", WINDOW);
    if (pages) {
      // Other people's pages get no hold of the app.
      pages.opener = null;
      pages.location.href = url;
    }
    opened.current = pages;
  };

  const look = useEffectEvent(async () => {
    const pages = opened.current;
    const page = pages && readDocument(pages);
    if (pages?.closed) {
      // So it seems, too, when a page cuts the window off from us. What it brings home is still ours to see.
      onAnswer({ cookies: await getCookies(url), text: "" });
    } else if (page && page !== lastRead.current && canAnswer(page.URL)) {
      lastRead.current = page;
      onAnswer({ cookies: await getCookies(url), text: page.body.textContent });
    }
  });
  const open = useEffectEvent(showPages);
  useEffect(() => {
    open();
    const timer = setInterval(look, LOOK_EVERY_MS);
    return () => {
      clearInterval(timer);
      opened.current?.close();
    };
  }, []);

  return renderWaiting(showPages);
}
