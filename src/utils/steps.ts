/** Belongs to the last step. */
let way = new AbortController();

/**
 * Notes that the user has just gone somewhere, and gives a signal that is aborted once they go on. Whatever opens a place
 * after a wait takes a step before the wait, and leaves the user where they are if its signal is aborted by then.
 */
export function takeStep(): AbortSignal {
  way.abort();
  way = new AbortController();
  return way.signal;
}
