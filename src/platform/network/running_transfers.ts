import type { Transfer } from "./types/transfer";

const SILENCE_MS = 10_000;

const running = new Set<() => void>();

interface Watch {
  signal: AbortSignal;
  /** Throws when the transfer has ended meanwhile. */
  check(): void;
  /** To be called whenever bytes have moved; the next silence may last this long. */
  stayAlive(silenceMs?: number): void;
}

/** Runs a transfer that can be cancelled and that fails when nothing moves any more. */
export function startTransfer<Result>(
  silenceMs: number | undefined,
  run: (watch: Watch) => Promise<Result>,
): Transfer<Result> {
  const abort = new AbortController();
  let end: Error | undefined;
  const stop = (reason: string) => {
    end ??= new Error(reason);
    abort.abort();
  };
  const cancel = () => stop("cancelled");
  const check = () => {
    if (end) {
      throw end;
    }
  };
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stayAlive = (ms = silenceMs ?? SILENCE_MS) => {
    clearTimeout(timer);
    timer = setTimeout(() => stop("Network request timed out"), ms);
  };
  const finish = async () => {
    running.add(cancel);
    stayAlive();
    try {
      return await run({ signal: abort.signal, check, stayAlive });
    } catch (error) {
      throw end ?? error;
    } finally {
      clearTimeout(timer);
      running.delete(cancel);
    }
  };
  return { result: finish(), cancel };
}

/** What is still on its way must not arrive after a logout. */
export function cancelAllTransfers(): void {
  for (const cancel of [...running]) {
    cancel();
  }
}
