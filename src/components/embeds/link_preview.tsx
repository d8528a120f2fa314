/*
 * Draws a card with the site, title, description and one picture of a linked page. The data comes
 * in as a prop; if it is absent, the card asks for it once mounted and draws nothing meanwhile.
 * The picture is chosen from the page's own list by how near its size comes to the room in the
 * card, and the post's image metadata helps to tell its size.
 */
import { useEffect } from "react";
import { Text, View } from "react-native";
import { getOpenGraphMetadata } from "@/actions/posts/received_posts";
import { useWidthBeside } from "@/components/drawer_layout/tablet_width";
import { PostImage, usePictureRoom } from "@/components/files/post_image";
import { MarkdownLink } from "@/components/markdown/markdown_link";
import { useDispatch } from "@/components/store_hooks";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { toPictureName } from "@/model/files/file_utils";
import { findImageMetadata } from "@/model/files/image_size";
import type { OpenGraphRecord, PostMetadata } from "@/model/types/posts";
import { getNearestPoint } from "@/utils/nearest_point";
import { toVisibleText } from "@/utils/visible_text";

/** The author's picture, the edges of the window and of the card. */
const MARGIN = 93;
/**
 * The height that a picture is compared with when one is chosen; it doesn't set the height that is
 * drawn.
 */
const WANTED_HEIGHT = 150;

interface LinkPreviewProps {
  link: string;
  /** Absent where the server doesn't send it with the post. */
  openGraphData?: OpenGraphRecord;
  imagesMetadata?: PostMetadata["images"];
  isReplyPost: boolean;
}

/** What a linked page says about itself. */
export function LinkPreview({ link, openGraphData, imagesMetadata, isReplyPost }: LinkPreviewProps) {
  const dispatch = useDispatch();
  const styles = getStyles(useTheme());
  const room = usePictureRoom(MARGIN + useWidthBeside(), isReplyPost);
  const isUnknown = openGraphData === undefined;
  // The result of the action isn't used here: the data can only arrive through the openGraphData
  // prop, which LinkEmbed reads from the store or the post. Once it is there, isUnknown turns
  // false and nothing more is requested for this link.
  useEffect(() => {
    if (isUnknown) {
      void dispatch(getOpenGraphMetadata(link));
    }
  }, [isUnknown, link]);
  // This return must stay below the hooks, because React needs the same hooks in the same order at
  // each render.
  if (!openGraphData) {
    return null;
  }
  const { site_name: siteName, url, description } = openGraphData;
  // An empty title is replaced in the card by the page's url, and failing that by the link itself.
  // The picture's label gets the title without that replacement.
  const title = toVisibleText(openGraphData.title || "");
  const picture = chooseImage(openGraphData, imagesMetadata, room);
  return (
    <View style={styles.card}>
      {siteName && (
        <Text numberOfLines={1} style={styles.site}>
          {toVisibleText(siteName)}
        </Text>
      )}
      <Text numberOfLines={3} style={styles.title}>
        <MarkdownLink href={link} style={styles.link}>
          {title || toVisibleText(url || link)}
        </MarkdownLink>
      </Text>
      {description && (
        <Text numberOfLines={5} style={styles.description}>
          {toVisibleText(description)}
        </Text>
      )}
      {picture && (
        <View style={styles.picture}>
          <PostImage key={picture.uri} {...picture} room={room} label={title} isExpected isFramed />
        </View>
      )}
    </View>
  );
}

/** The picture that fits best into the card, with the best that is known of its size. */
function chooseImage({ images }: OpenGraphRecord, metadata: PostMetadata["images"], width: number) {
  // With a room of 300 the point looked for is 300 by 150. Without images the list is empty, and
  // no address means no picture.
  const nearest = getNearestPoint({ width, height: WANTED_HEIGHT }, images ?? [], "width", "height");
  const uri = nearest?.secure_url || nearest?.url;
  if (!uri) {
    return undefined;
  }
  // The post's metadata for this address goes before the size that the page states. A width or
  // height that is 0 or missing counts as unknown; then the first entry of the post's image
  // metadata is used, or undefined if it has none. In the caption, a picture name such as a:b.png
  // becomes og-a-b.png.
  const known = findImageMetadata(metadata, uri) ?? nearest;
  return {
    uri,
    metadata: known?.width && known.height ? known : Object.values(metadata ?? {})[0],
    caption: `og-${toPictureName(uri).replaceAll(":", "-")}`,
  };
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, linkColor }) => ({
  card: {
    marginTop: 10,
    marginBottom: 5,
    padding: 10,
    borderWidth: 1,
    borderRadius: 3,
    borderColor: changeOpacity(centerChannelColor, 0.2),
  },
  site: { marginBottom: 5, fontSize: 12, color: fadeText(centerChannelColor) },
  title: { marginBottom: 5, fontSize: 14, lineHeight: 20 },
  link: { color: linkColor },
  description: { fontSize: 13, lineHeight: 18, color: fadeText(centerChannelColor) },
  picture: { marginTop: 8, alignItems: "flex-start" },
}));
