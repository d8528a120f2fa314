import { Loading } from "@/components/loading";
import { ThemedStatusBar } from "@/components/screen_container/themed_status_bar";

/** Takes the place of a form while it is being saved. */
export const SavingScreen = () => (
  <>
    <ThemedStatusBar />
    <Loading />
  </>
);
