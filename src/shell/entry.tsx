/*
 * Starts the launch once as the module loads, outside React; App only draws the frame and reports
 * its crashes as fatal.
 */
import { useEffect } from "react";
import { ProcessFlags } from "@/client/process_flags";
import { registerRootComponent } from "@/platform/register_root";
import { AppFrame } from "@/shell/app_frame";
import { store } from "@/shell/app_store";
import { handleError } from "@/shell/error_handler";
import { launch, relaunch } from "@/shell/launcher";
import { getScreenComponent } from "@/shell/screen_registry";

function App() {
  useEffect(() => {
    // The launcher sets this with the first screen, so it is true only when App is mounted anew.
    if (ProcessFlags.appStarted) {
      void relaunch(store);
    }
  }, []);
  return (
    <AppFrame
      store={store}
      getComponent={getScreenComponent}
      onCrash={(error) => store.dispatch(handleError(error, true))}
    />
  );
}

// Asks the storage first, which answers while the rest is read.
void launch(store);
registerRootComponent(App);
