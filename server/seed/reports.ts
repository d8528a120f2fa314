/*
 * Supplies the props of posts that look as if an integration had sent them. A name from a
 * conversation picks a function in a table, and that function builds the props anew for the server
 * address it is given. Links and pictures are put together from that address, so they lead to the
 * server on which the demo runs.
 */
import type { MessageAttachmentRecord, PostProps } from "@/model/types/posts";

/** Posts of the integrations that the demo's harbours use, by the name in the conversations. */
const REPORTS: Record<string, (server: string) => PostProps> = {
  // The flag is the string "true", not a boolean.
  gale: (server) => ({
    from_webhook: "true",
    override_username: "Coast Institute",
    override_icon_url: `${server}/demo/coast_institute.png`,
    attachments: forecastGale(server),
  }),
};

export function readReport(name: string, server: string): PostProps {
  const write = REPORTS[name];
  // A misspelt name in a conversation stops the seeding here, instead of leaving a post without
  // its report.
  if (!write) {
    throw new Error(`There is no report "${name}".`);
  }
  return write(server);
}

/**
 * The three attachments differ in shape: one with nearly everything, one with fields and a large
 * image, and one with just a title and text.
 */
function forecastGale(server: string): MessageAttachmentRecord[] {
  return [
    {
      pretext: "**Gale warning** for tonight, from 22:00 :dash:",
      color: "danger",
      author_name: "Maritime forecast",
      author_link: `${server}/demo/spring-tides`,
      author_icon: `${server}/demo/team_tidewatch.png`,
      title: "Outer harbour",
      title_link: `${server}/demo/spring-tides`,
      text: "Wind turns to the west and pushes the water into the bay. Berths 1 to 4 get the waves from the side.",
      thumb_url: `${server}/demo/coast_institute.png`,
      fields: [
        { title: "Wind", value: "west, **8**, gusts of 10", short: true },
        { title: "Waves", value: "2.5 m", short: true },
        { title: "What to do", value: "Double the lines. Nobody leaves before 06:00.", short: false },
      ],
    },
    {
      color: "warning",
      title: "Inner basin",
      fields: [
        { title: "Wind", value: "west, 6", short: true },
        { title: "Water", value: "40 cm above the table", short: true },
      ],
      image_url: `${server}/demo/tide_curve.png`,
    },
    { color: "#2f7d78", title: "Boat shed", text: "Dry. There is cake." },
  ];
}
