let way = new AbortController();

/**
 * To be called for whatever shows where the user wants to be: they go somewhere, open or close a screen, or write.
 *
 * What takes time and then leads to another place starts with it as well, and goes there only if the signal isn't
 * aborted by then. Otherwise the user has taken another step, and stays where that has led them.
 */
export function takeStep(): AbortSignal {
  way.abort();
  way = new AbortController();
  return way.signal;
}
