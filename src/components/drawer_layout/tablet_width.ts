/** The width of a drawer that stays beside the content. */
export const TABLET_WIDTH = 300;
