import { SpokenText } from "@/components/spoken_text";
import { createLiveValue, useLiveValue } from "@/utils/live_value";

const news = createLiveValue({ id: "", text: "" });
let count = 0;

const nextId = (): string => {
  count += 1;
  return String(count);
};

/** Has screen readers say something once they are silent. What two views tell under the same id is said once. */
export function say(text: string, id = nextId()): void {
  if (id !== news.get().id) {
    news.set({ id, text });
  }
}

/** The place for it, which is always there: what arrives together with its place is often skipped. */
export const SpokenNews = () => <SpokenText {...useLiveValue(news)} />;
