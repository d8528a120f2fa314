import { useRef } from "react";
import { WebView } from "react-native-webview";
import { parseCookies } from "../network/cookie_text";
import type { SignOnPagesProps } from "./types/sign_on_pages";

const READ_PAGE = `ReactNativeWebView.postMessage(JSON.stringify({
  cookies: document.cookie,
  text: document.body.textContent,
})); true;`;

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
          const { cookies, text } = JSON.parse(nativeEvent.data);
          onAnswer({ cookies: parseCookies(cookies), text });
        }
      }}
      startInLoadingState
      renderLoading={() => <>{renderWaiting()}</>}
    />
  );
}
