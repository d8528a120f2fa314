let way = new AbortController();

/** To be called at each step, and before what leads elsewhere later: that goes there only if the signal isn't aborted by then. */
export function takeStep(): AbortSignal {
  way.abort();
  way = new AbortController();
  return way.signal;
}
