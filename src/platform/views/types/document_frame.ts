/**
 * Pairs a document's address with its title; both must be given.
 */
export interface DocumentFrameProps {
  uri: string;
  title: string;
}
