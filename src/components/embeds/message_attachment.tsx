/*
 * Draws one attachment: an optional pretext above a box with a coloured left edge, and in the box
 * author, title, text, rows of fields, actions and a picture. MessageAttachment takes the record
 * apart and hands the pieces to small components, which draw nothing when their part is missing.
 * The look, meaning text style, image metadata and work limit, is gathered with a rest parameter
 * and spread down to each Markdown, so that the texts are drawn alike.
 */
import { Text, type TextStyle, View } from "react-native";
import { AttachmentActions } from "@/components/embeds/attachment_actions";
import { AttachmentText } from "@/components/embeds/attachment_text";
import { PostImage, usePictureRoom } from "@/components/files/post_image";
import { Markdown } from "@/components/markdown/markdown";
import { MarkdownLink } from "@/components/markdown/markdown_link";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { toPictureName } from "@/model/files/file_utils";
import { findImageMetadata } from "@/model/files/image_size";
import { toFieldRows } from "@/model/posts/attachments";
import type { AttachmentFieldRecord, MessageAttachmentRecord, PostMetadata } from "@/model/types/posts";
import { Picture } from "@/platform/views/picture";
import { toVisibleText } from "@/utils/visible_text";

/**
 * Names are matched exactly, in lower case; a name that isn't listed here gets the colour of the
 * theme instead.
 */
const NAMED_COLORS = new Map([
  ["good", "#00c100"],
  ["warning", "#dede01"],
  ["danger", "#e40303"],
]);

/** The author's picture and the edges of the window and of the box. */
const MARGIN = 100;

/** How the texts of an attachment are drawn. */
export interface AttachmentLook {
  baseTextStyle: TextStyle;
  /**
   * Serves the pictures within the Markdown texts and also the attachment's own picture, which is
   * looked up in it by its address.
   */
  imagesMetadata: PostMetadata["images"];
  /** See `Markdown`. */
  mostWork?: number;
}

/**
 * What is added to AttachmentLook reaches the texts by itself through the spread props, whereas
 * attachment and postId are taken out first and must be passed on by name.
 */
interface MessageAttachmentProps extends AttachmentLook {
  attachment: MessageAttachmentRecord;
  postId: string;
}

export function MessageAttachment({ attachment, postId, ...look }: MessageAttachmentProps) {
  // The defaults let the code below call startsWith, toFieldRows and AttachmentActions without
  // asking whether the integration has sent these parts.
  const { pretext, color = "", thumb_url: thumbUrl, text, fields = [], actions = [] } = attachment;
  const { image_url: imageUrl } = attachment;
  const theme = useTheme();
  const styles = getStyles(theme);
  const room = usePictureRoom(MARGIN, false);
  // "#123456" is taken as it is, "good" becomes "#00c100", and "blue" or no colour at all gives
  // undefined, for which the box falls back to the link colour at 0.6 opacity.
  const barColor = color.startsWith("#") ? color : NAMED_COLORS.get(color);
  return (
    <>
      {pretext && (
        <View style={styles.pretext}>
          <Markdown {...look} value={pretext} />
        </View>
      )}
      <View style={[styles.box, { borderLeftColor: barColor ?? changeOpacity(theme.linkColor, 0.6) }]}>
        <View style={thumbUrl && styles.besideThumbnail}>
          <AttachmentAuthor attachment={attachment} />
          <AttachmentTitle attachment={attachment} {...look} />
          {text && <AttachmentText {...look} value={text} />}
        </View>
        {thumbUrl && <Picture uri={thumbUrl} resizeMode="contain" style={styles.thumbnail} />}
        {toFieldRows(fields).map((row, place) => (
          <View key={place} style={styles.fields}>
            {row.map((field, column) => (
              <AttachmentField key={column} field={field} {...look} />
            ))}
          </View>
        ))}
        <AttachmentActions actions={actions} postId={postId} />
        {imageUrl && (
          <View style={styles.image}>
            <PostImage
              key={imageUrl}
              uri={imageUrl}
              metadata={findImageMetadata(look.imagesMetadata, imageUrl)}
              room={room}
              caption={toPictureName(imageUrl)}
              isExpected
              isFramed
            />
          </View>
        )}
      </View>
    </>
  );
}

/**
 * Shows an icon, a name or both on one line; only the name can be a link.
 */
function AttachmentAuthor({ attachment }: Pick<MessageAttachmentProps, "attachment">) {
  const { author_name: name, author_link: link, author_icon: icon } = attachment;
  const styles = getStyles(useTheme());
  // Without this the empty row would still take its bottom margin of 5.
  if (!icon && !name) {
    return null;
  }
  // A missing or empty name stays falsy, and so does one of which toVisibleText leaves nothing; in
  // these cases the icon stands alone.
  const text = name && toVisibleText(name);
  return (
    <View style={styles.author}>
      {icon && <Picture uri={icon} style={styles.authorIcon} />}
      {text && (
        <Text numberOfLines={1} style={styles.authorName}>
          {link ? (
            <MarkdownLink href={link} style={styles.authorLink}>
              {text}
            </MarkdownLink>
          ) : (
            text
          )}
        </Text>
      )}
    </View>
  );
}

/**
 * The title has two forms. With a link, the whole title leads to that one address, so it is drawn
 * as plain text and not as Markdown, which could bring links of its own. Without a link it is
 * Markdown in bold, where mentions, channel links and hashtags are switched off.
 */
function AttachmentTitle({ attachment, ...look }: Omit<MessageAttachmentProps, "postId">) {
  const { title, title_link: link } = attachment;
  const styles = getStyles(useTheme());
  if (!title) {
    return null;
  }
  return (
    <View style={styles.title}>
      {link ? (
        <Text style={[look.baseTextStyle, styles.heading]}>
          <MarkdownLink href={link} style={styles.link}>
            {toVisibleText(title)}
          </MarkdownLink>
        </Text>
      ) : (
        <Markdown
          {...look}
          value={title}
          baseTextStyle={{ ...look.baseTextStyle, fontWeight: "600" }}
          disableAtMentions
          disableChannelLink
          disableHashtags
        />
      )}
    </View>
  );
}

/**
 * One cell of a row. A field without a title shows only its value, and one without a value still
 * keeps its place in the row, because the cell itself is drawn in any case.
 */
function AttachmentField({ field, ...look }: AttachmentLook & { field: AttachmentFieldRecord }) {
  const { title, value = "" } = field;
  const styles = getStyles(useTheme());
  return (
    <View style={styles.field}>
      {title && <Text style={[look.baseTextStyle, styles.heading]}>{toVisibleText(title)}</Text>}
      <Markdown {...look} value={value} />
    </View>
  );
}

/**
 * The thumbnail lies outside the layout, so the column beside it must make room: a right padding
 * of 60 holds its width of 45 and a gap of 15, and the minimal height of 45 keeps the fields from
 * sliding under it. Change these numbers together. Cells have flex 1 and share a row evenly: two
 * of them in a width of 300 get (300 - 10) / 2 = 145 each, and a single one fills the row.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, linkColor }) => ({
  pretext: { marginTop: 5 },
  box: {
    marginTop: 5,
    padding: 10,
    borderWidth: 1,
    borderLeftWidth: 3,
    borderColor: changeOpacity(centerChannelColor, 0.2),
  },
  thumbnail: { position: "absolute", top: 10, right: 10, width: 45, height: 45 },
  besideThumbnail: { minHeight: 45, paddingRight: 60 },
  author: { flexDirection: "row", alignItems: "center", gap: 5, marginBottom: 5 },
  authorIcon: { width: 12, height: 12 },
  authorName: { flexShrink: 1, fontSize: 12, color: fadeText(centerChannelColor) },
  authorLink: { color: changeOpacity(linkColor, 0.8) },
  title: { marginBottom: 5 },
  heading: { fontWeight: "600" },
  link: { color: linkColor },
  fields: { flexDirection: "row", gap: 10, marginTop: 10 },
  field: { flex: 1, minWidth: 0 },
  image: { marginTop: 10, alignItems: "flex-start" },
}));
