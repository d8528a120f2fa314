import { type ChildProcess, execFile, type SpawnOptions, spawn } from "node:child_process";
import { once } from "node:events";
import { buffer } from "node:stream/consumers";
import { setTimeout as wait } from "node:timers/promises";
import { promisify } from "node:util";

const run = promisify(execFile);

/** Of the windows, which lie in the upper left corner, this part shows nothing but messages. */
const FILMED = { x: 450, y: 130, width: 400, height: 540 };
/** Pixels side by side are compared as one. */
const CELL = 16;
const CELLS = FILMED.width / CELL;
/** Where more of the text differs, it isn't the same one. A busy browser shows none at times. */
const MOST_DIFFERENT = 0.1;
const FIRST_FRAME_MS = 500;

/** Starts a program that ends with this process at the latest: a test that runs out of time closes nothing itself. */
export function start(command: string, values: string[], options: SpawnOptions): ChildProcess {
  const program = spawn(command, values, options);
  const kill = () => program.kill();
  process.once("exit", kill);
  program.once("exit", () => process.off("exit", kill));
  return program;
}

export async function end(program: ChildProcess): Promise<void> {
  if (program.exitCode === null) {
    const ended = once(program, "exit");
    program.kill();
    await ended;
  }
}

/** How much darker than the ground it is in each place. */
function shrink(frame: Buffer): Float32Array {
  const cells = new Float32Array(CELLS * FILMED.height);
  for (const [place, shade] of frame.entries()) {
    const cell = Math.floor(place / CELL);
    cells[cell] = (cells[cell] ?? 0) + shade / CELL;
  }
  const ground = Math.max(...cells);
  return cells.map((shade) => ground - shade);
}

/** How far down the text has moved from one frame to the next, in pixels. */
function findMove(before: Float32Array, after: Float32Array): number {
  let move = 0;
  let least = MOST_DIFFERENT;
  const furthest = FILMED.height * 0.7;
  for (let way = -furthest; way <= furthest; way += 1) {
    const start = Math.max(way, 0) * CELLS;
    const stop = Math.min(FILMED.height + way, FILMED.height) * CELLS;
    const offset = way * CELLS;
    let different = 0;
    let shown = 0;
    for (let cell = start; cell < stop; cell += 1) {
      const now = after[cell] ?? 0;
      const then = before[cell - offset] ?? 0;
      different += Math.abs(now - then);
      shown += now + then;
    }
    const share = shown > 0 ? different / shown : 1;
    if (share < least || (share === least && Math.abs(way) < Math.abs(move))) {
      least = share;
      move = way;
    }
  }
  return move;
}

export type Screen = Awaited<ReturnType<typeof openScreen>>;

/** A screen without a monitor. */
export async function openScreen() {
  const program = start("Xvfb", ["-displayfd", "3", "-screen", "0", "1100x850x24"], {
    stdio: ["ignore", "ignore", "ignore", "pipe"],
  });
  const [number] = await once(program.stdio[3] as NodeJS.ReadableStream, "data");
  const display = `:${String(number).trim()}`;
  const env = { ...process.env, DISPLAY: display };
  /** Towards the user with more than none. */
  const turnWheel = async (notches: number, pauseMs: number) => {
    const button = notches < 0 ? "4" : "5";
    const click = ["click", "--repeat", String(Math.abs(notches)), "--delay", String(pauseMs), button];
    const middle = [FILMED.x + FILMED.width / 2, FILMED.y + FILMED.height / 2].map(String);
    await run("xdotool", ["mousemove", ...middle, ...click], { env });
  };
  return {
    env,
    turnWheel,
    /** Turns the mouse's wheel away from the user, and tells how far the text moved in each frame meanwhile. */
    async filmWheel(clicks: number): Promise<number[]> {
      const { x, y, width, height } = FILMED;
      const grab = ["-f", "x11grab", "-framerate", "30", "-video_size", `${width}x${height}`];
      const film = spawn(
        "ffmpeg",
        [...grab, "-i", `${display}+${x},${y}`, "-pix_fmt", "gray", "-f", "rawvideo", "pipe:1"],
        { stdio: ["pipe", "pipe", "ignore"] },
      );
      const content = buffer(film.stdout);
      await wait(FIRST_FRAME_MS);
      await turnWheel(-clicks, 60);
      film.stdin.write("q");
      const pixels = await content;
      const size = width * height;
      const frames = Array.from({ length: Math.floor(pixels.length / size) }, (_, index) =>
        shrink(pixels.subarray(index * size, (index + 1) * size)),
      );
      return frames.slice(1).map((frame, index) => findMove(frames[index] ?? frame, frame));
    },
    close: () => end(program),
  };
}
