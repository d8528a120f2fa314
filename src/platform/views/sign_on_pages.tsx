import { useRef } from "react";
import { WebView } from "react-native-webview";
import { parseCookies } from "../network/cookie_text";
import type { SignOnPagesProps } from "./types/sign_on_pages";

/** Cookies are a single line. */
const READ_PAGE = `ReactNativeWebView.postMessage(document.cookie + "\\n" + document.body.textContent); true;`;

/** The pages of a single sign-on: the server's, and those of whoever vouches for the user. */
export function SignOnPages({
  url,
  headers,
  script,
  onAddress,
  canAnswer,
  onAnswer,
  renderWaiting,
}: SignOnPagesProps) {
  const view = useRef<WebView>(null);
  const answering = useRef<string>(undefined);
  return (
    <WebView
      ref={view}
      source={{ uri: url, headers }}
      injectedJavaScript={script}
      onNavigationStateChange={(state) => onAddress(state.url)}
      onLoadEnd={({ nativeEvent }) => {
        answering.current = canAnswer(nativeEvent.url) ? new URL(nativeEvent.url).origin : undefined;
        if (answering.current) {
          view.current?.injectJavaScript(READ_PAGE);
        }
      }}
      onMessage={({ nativeEvent }) => {
        // Any page can send messages, but none can choose the address that comes with them.
        if (new URL(nativeEvent.url).origin === answering.current) {
          const [cookies = "", ...lines] = nativeEvent.data.split("\n");
          onAnswer({ cookies: parseCookies(cookies), text: lines.join("\n") });
        }
      }}
      startInLoadingState
      renderLoading={() => <>{renderWaiting()}</>}
    />
  );
}
