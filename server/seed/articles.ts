/*
 * Fills the store with the demo's small web pages: pictures, articles and the previews of links to
 * them. Pages are stored by path, such as /demo/boatshed.png, while picture sizes, previews and
 * redirects are stored by full address, because that is what a message contains. addArticles does
 * all the storing, and renderArticle turns one article into HTML.
 */
import type { Store } from "../store";
import { loadPicture } from "./seed_files";

interface Article {
  /**
   * Used three times: in the preview, as the title of the page and as its heading.
   */
  title: string;
  /**
   * Shown in the preview only, just as the paragraphs appear only on the page.
   */
  description: string;
  /** From the largest to the smallest. */
  pictures: string[];
  paragraphs: string[];
}

const SITE_NAME = "Tidewatch Handbook";

/** Pages that the demo's conversations link to, so that link previews have something to show. */
const ARTICLES: Record<string, Article> = {
  "error-messages": {
    title: "How we write error messages",
    description: "Say what happened, say what to do next, and stop. With four examples from real harbours.",
    pictures: ["harbour_morning", "team_tidewatch"],
    paragraphs: [
      "Somebody reads this on a wet deck, with one hand. So say what happened in the first five words.",
      "Then say what to do next. If there is nothing to do, say that too: it is a relief.",
      "Never blame the reader. “The berth is too short for Petrel” is a fact; “invalid length” is an accusation.",
      "Numbers keep their units. A depth of 2.1 is a riddle; 2.1 metres is a decision.",
    ],
  },
  "first-day": {
    title: "Your first day at Tidewatch",
    description: "Where things are, whom to ask, and why nobody presses the button with the leaf.",
    pictures: ["boatshed"],
    paragraphs: [
      "Say hello in General. Everything else has a channel of its own, and nobody minds a question in the wrong one.",
      "Type / in a message to see what the harbour's bot can do for you: ask the channel, or find a berth for a boat.",
      "The coffee machine has eleven buttons. Four are safe.",
    ],
  },
  "spring-tides": {
    title: "Why the boats sit on the mud twice a month",
    description: "Spring tides have nothing to do with spring. Two minutes on the moon, the sun and berth 9.",
    pictures: [],
    paragraphs: [
      "When sun and moon pull in one line, high water is higher and low water is lower. Sailors call that a spring tide, because the water springs.",
      "It comes with every full and every new moon, so twice a month, also in November.",
      "Berth 9 then falls dry for forty minutes. The plan knows, the heron knows, and now you know.",
    ],
  },
};

/**
 * Only these pictures get a page, so an article may use only names from this list; otherwise its
 * image and its preview would point to an address that has no page.
 */
const PICTURES = [
  "harbour_morning",
  "boatshed",
  "tide_curve",
  "query_times",
  "phone_draft",
  "team_tidewatch",
  "coast_institute",
];

/**
 * The url must come without a slash at its end, because every address is made by appending
 * "/demo/".
 */
export function addArticles(store: Store, url: string): void {
  for (const name of PICTURES) {
    // The size is split off for pictureSizes; what remains of the loaded picture is stored as the
    // page.
    const { width, height, ...picture } = loadPicture(name);
    store.pages.set(`/demo/${name}.png`, picture);
    store.pictureSizes.set(`${url}/demo/${name}.png`, { width, height, format: "png", frame_count: 0 });
  }
  // An address whose own text does not show that it leads to a picture. GET /redirect_location
  // resolves it through this entry.
  store.redirects.set(`${url}/demo/pier`, `${url}/demo/harbour_morning.png`);
  for (const [name, article] of Object.entries(ARTICLES)) {
    const { title, description, pictures } = article;
    const address = `${url}/demo/${name}`;
    // Buffer.from encodes the text as UTF-8, which must agree with the charset declared for the
    // page.
    const content = Buffer.from(renderArticle(article));
    store.pages.set(`/demo/${name}`, { type: "text/html; charset=utf-8", content });
    store.linkPreviews.set(address, {
      type: "article",
      url: address,
      title,
      description,
      site_name: SITE_NAME,
      images: pictures.map((picture) => {
        // Loaded again for its size alone; an article without pictures gets a preview with an
        // empty list of images.
        const { width, height } = loadPicture(picture);
        return { url: `${url}/demo/${picture}.png`, type: "image/png", width, height };
      }),
    });
  }
}

function renderArticle({ title, pictures, paragraphs }: Article): string {
  // Only the first picture, the largest, appears on the page. Without one the img element is left
  // out.
  const [picture] = pictures;
  // The picture's address is relative: seen from /demo/first-day, "boatshed.png" leads to
  // /demo/boatshed.png, so the page need not know the server's address.
  return `<!doctype html>
<html lang="en">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${title}</title>
  <style>
    body { max-width: 38rem; margin: 0 auto; padding: 1.5rem; font: 1.125rem/1.6 system-ui, sans-serif; color: #24323c }
    img { width: 100%; border-radius: 0.5rem }
    h1 { line-height: 1.2 }
  </style>
  ${picture ? `<img src="${picture}.png" alt="">` : ""}
  <h1>${title}</h1>
  ${paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join("\n  ")}
</html>
`;
}
