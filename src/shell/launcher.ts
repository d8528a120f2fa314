import "@/client/transport";
import { loadMe } from "@/actions/session";
import { type AppCredentials, getAppCredentials } from "@/client/credentials";
import { Navigator } from "@/components/navigator/navigator";
import { store } from "@/shell/app_store";

function launchEntry(credentials: AppCredentials | undefined): void {
  if (credentials) {
    void store.dispatch(loadMe());
    Navigator.resetTo({
      screen: "Channel",
      title: "",
      animationType: "none",
      navigatorStyle: { barHidden: true },
      passProps: { disableTermsModal: false },
    });
  } else {
    Navigator.resetTo({
      screen: "SelectServer",
      title: "",
      animationType: "none",
      navigatorStyle: { barHidden: true },
      passProps: { allowOtherServers: false },
    });
  }
}

export async function launch(): Promise<void> {
  const [credentials] = await Promise.all([getAppCredentials(), store.restored]);
  launchEntry(credentials);
}
