import { useRef } from "react";
import { WebView } from "react-native-webview";
import { getCookies } from "../network/cookies";
import type { SignOnPagesProps } from "./types/sign_on_pages";

const READ_PAGE = "ReactNativeWebView.postMessage(document.body.textContent); true;";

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
      onMessage={async ({ nativeEvent: { url, data } }) => {
        const { origin } = new URL(url);
        // Any page can send messages, but none can choose the address that comes with them.
        if (origin === answering.current) {
          onAnswer({ cookies: await getCookies(origin), text: data });
        }
      }}
      startInLoadingState
      renderLoading={() => <>{renderWaiting()}</>}
    />
  );
}
