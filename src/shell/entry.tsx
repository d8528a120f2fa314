import { registerRootComponent } from "expo";
import { AppFrame } from "@/shell/app_frame";
import { store } from "@/shell/app_store";
import { launch } from "@/shell/launcher";
import { getScreenComponent } from "@/shell/screen_registry";

registerRootComponent(() => (
  <AppFrame store={store} getComponent={getScreenComponent} onCrash={(error) => console.error(error)} />
));
void launch();
