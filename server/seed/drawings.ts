/*
 * Composes SVG markup as strings when the module loads and gathers the results in `DRAWINGS` under
 * the names of their files; the boat plan is exported by itself. Small helpers return either a
 * finished drawing or a fragment, such as a boat or a berth card, that a larger picture places
 * among its shapes. Within a picture the order of the shapes is the order of painting, from back
 * to front. Constants are computed from top to bottom, so a helper that is a `const` has to stand
 * above its first use.
 */
import { drawPortrait, LOOKS } from "./draw_portraits";

/** The demo's pictures as vector drawings; `scripts/draw_demo_pictures.ts` makes the files in `pictures`. */

interface Drawing {
  /**
   * Width and height repeat what the markup itself says, so that a reader needn't parse it;
   * `drawing` writes both from the same numbers.
   */
  width: number;
  height: number;
  svg: string;
}

/**
 * Wraps shapes into a complete SVG document. By default one unit of the content is one pixel; a
 * different `viewBox` would scale the content to the given size. The content goes in as it stands,
 * so a text with "&" or "<" has to be escaped by the caller.
 */
function drawing(
  width: number,
  height: number,
  content: string,
  viewBox = `0 0 ${width} ${height}`,
): Drawing {
  const size = `width="${width}" height="${height}" viewBox="${viewBox}"`;
  // Set on the root, from which each text inherits it. Widths of letters depend on the font, so
  // another one may shift how texts fill their boxes.
  const font = 'font-family="DejaVu Sans, sans-serif"';
  // The namespace is needed for a file of its own: without it, the markup isn't recognized as an
  // SVG image.
  return { width, height, svg: `<svg xmlns="http://www.w3.org/2000/svg" ${size} ${font}>${content}</svg>` };
}

/**
 * A fragment, not a drawing. The point (x, y) is the middle of the deck: the hull reaches 60 to
 * each side and 30 down, the mast 134 up, all times `scale`.
 */
function boat(x: number, y: number, scale: number, hull: string, sail = "#fff8ea"): string {
  // The scaling applies to the shape before the shift, so x and y stay in the picture's units. A
  // boat at (250, 560) with scale 0.7 has its deck from x = 208 to 292 and the top of its mast
  // near y = 466.
  return `<g transform="translate(${x} ${y}) scale(${scale})">
    <path d="M-60 0 h120 l-18 30 h-84z" fill="${hull}"/><path d="M-60 0 h120 l-3 6 h-114z" fill="#fff" opacity=".45"/>
    <path d="M-3 -6 v-128 h5 v128z" fill="#5b4334"/>
    <path d="M6 -128 q54 62 50 118 h-50z" fill="${sail}"/><path d="M-8 -112 q-40 52 -42 102 h42z" fill="${sail}" opacity=".85"/>
  </g>`;
}

/**
 * Carries its own place, made for the harbour picture: the middle at x = 905, the foot at y = 500.
 * Elsewhere it needs a group around it that moves it on, as in the coast, where a shift by (-430,
 * -108) brings the middle to 475 and the foot to 392.
 */
const LIGHTHOUSE = `<g transform="translate(905 250)">
  <path d="M-34 250 L-22 0 h44 L34 250z" fill="#fdf6ea"/>
  <path d="M-31 190 L-27.500 115 h55 L31 190z M-25.500 74 L-23 20 h46 L25.500 74z" fill="#d8543f"/>
  <rect x="-30" y="-8" width="60" height="10" rx="3" fill="#33414d"/><rect x="-17" y="-42" width="34" height="34" fill="#ffe9a3"/>
  <path d="M-22 -42 q22 -30 44 0z" fill="#33414d"/><rect x="-8" y="216" width="16" height="34" rx="8" fill="#33414d"/></g>`;

/**
 * The sky ends at 520 and the sea starts at 505, so they overlap and no seam shows; the sea also
 * covers the lower edge of the land. The gradient ids "sky" and "sea" occur in other drawings too.
 * That works as long as each is a document of its own, but put together in one page they would
 * clash.
 */
const HARBOUR_MORNING = drawing(
  1200,
  800,
  `<defs>
    <linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="#5e86b0"/><stop offset=".55" stop-color="#f2b597"/><stop offset="1" stop-color="#fbe0b0"/></linearGradient>
    <linearGradient id="sea" x2="0" y2="1"><stop offset="0" stop-color="#e8a98d"/><stop offset=".2" stop-color="#5f93a6"/><stop offset="1" stop-color="#1d4a63"/></linearGradient>
  </defs>
  <rect width="1200" height="520" fill="url(#sky)"/><circle cx="430" cy="440" r="74" fill="#fff1c9"/>
  <path d="M0 440 q160 -90 330 -40 t360 20 t510 -40 v160 H0z" fill="#6d7f93" opacity=".6"/>
  <path d="M700 520 q90 -70 240 -62 t260 70 v40 H680z" fill="#4a5b54"/>${LIGHTHOUSE}
  <rect y="505" width="1200" height="295" fill="url(#sea)"/>
  <g fill="#fff1c9" opacity=".55"><rect x="370" y="528" width="120" height="5" rx="2"/><rect x="340" y="556" width="150" height="6" rx="3"/><rect x="390" y="590" width="130" height="7" rx="3"/><rect x="330" y="634" width="160" height="8" rx="4"/></g>
  ${boat(250, 560, 0.7, "#a63c32")}${boat(640, 590, 0.9, "#274b5e", "#ffe0a8")}${boat(170, 690, 1.5, "#2f6f63")}
  <path d="M760 720 h440 v80 H740z" fill="#6b4c36"/><path d="M760 720 h440 v12 H757z" fill="#8d6a4d"/>
  <g fill="#4c3424"><rect x="800" y="690" width="16" height="110" rx="5"/><rect x="960" y="690" width="16" height="110" rx="5"/><rect x="1120" y="690" width="16" height="110" rx="5"/></g>
  <g fill="none" stroke="#33414d" stroke-width="4" stroke-linecap="round"><path d="M560 190 q14 -12 26 0 q12 -12 26 0"/><path d="M640 240 q10 -9 19 0 q9 -9 19 0"/><path d="M500 250 q9 -8 17 0 q8 -8 17 0"/></g>`,
);

/**
 * The view is painted before the window's frame, whose stroke of 14 covers the edges of water and
 * sky. The hull comes after wall and floor, and its props after the hull, so they appear to stand
 * in front of it.
 */
const BOATSHED = drawing(
  1200,
  800,
  `<rect width="1200" height="800" fill="#e9dcc4"/><path d="M0 0 h1200 v90 L600 20 L0 90z" fill="#7b5a41"/>
  <g fill="#d8c6a6"><rect x="0" y="90" width="1200" height="4"/><rect x="0" y="210" width="1200" height="4"/><rect x="0" y="330" width="1200" height="4"/><rect x="0" y="450" width="1200" height="4"/></g>
  <g><rect x="420" y="140" width="360" height="190" fill="#a9d3dc"/><path d="M420 330 q90 -60 180 -20 t180 -10 v30z" fill="#5d94a1"/>
  <path d="M420 140 h360 v190 h-360z M600 140 v190" fill="none" stroke="#fff9ec" stroke-width="14"/></g>
  <rect y="620" width="1200" height="180" fill="#b7946a"/><rect y="620" width="1200" height="8" fill="#94734f"/>
  <path d="M180 390 q420 70 860 -20 q-60 210 -250 226 H410 q-170 -10 -230 -206z" fill="#2f6f63"/>
  <path d="M180 390 q420 70 860 -20 l-10 34 q-430 80 -840 20z" fill="#f4ead6"/>
  <path d="M236 500 q370 60 752 -16 M282 548 q340 40 650 -10" fill="none" stroke="#245349" stroke-width="5"/>
  <path d="M520 596 h190 l-16 34 h-160z" fill="#a63c32"/>
  <g stroke="#6b4c36" stroke-width="22" stroke-linecap="round"><path d="M350 590 l-50 120 M390 590 l40 120 M800 590 l-40 120 M850 580 l50 130"/></g>
  <g transform="translate(1040 560)"><rect width="86" height="64" rx="6" fill="#d8543f"/><rect x="-4" y="-8" width="94" height="14" rx="5" fill="#f4ead6"/><path d="M10 6 q8 30 14 0" fill="#f4ead6"/></g>
  <g transform="translate(110 610)"><rect width="120" height="14" fill="#6b4c36"/><rect x="12" y="14" width="12" height="90" fill="#6b4c36"/><rect x="96" y="14" width="12" height="90" fill="#6b4c36"/><path d="M20 0 l50 -14 l6 14z" fill="#9aa4ab"/></g>`,
);

/** The whole coast, wider than any screen. */
const COAST = drawing(
  2400,
  640,
  `<defs>
    <linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="#86b6cf"/><stop offset="1" stop-color="#f6e7c8"/></linearGradient>
    <linearGradient id="sea" x2="0" y2="1"><stop offset="0" stop-color="#7fb2c4"/><stop offset="1" stop-color="#23546b"/></linearGradient>
  </defs>
  <rect width="2400" height="380" fill="url(#sky)"/><circle cx="1980" cy="120" r="52" fill="#fff6d8"/>
  <path d="M0 330 q260 -150 560 -70 t620 30 t520 -60 t700 20 v160 H0z" fill="#8aa08f"/>
  <path d="M0 380 q340 -90 760 -30 t820 0 t820 -20 v90 H0z" fill="#5f7f6c"/>
  <rect y="380" width="2400" height="260" fill="url(#sea)"/>
  <g transform="translate(-430 -108)">${LIGHTHOUSE}</g><g transform="translate(1330 -12) scale(0.8)">${LIGHTHOUSE}</g>
  ${boat(240, 440, 0.6, "#a63c32")}${boat(820, 470, 0.9, "#274b5e", "#ffe0a8")}${boat(1190, 430, 0.5, "#2f6f63")}${boat(1560, 520, 1.2, "#6b4c36")}${boat(2240, 450, 0.7, "#d8543f")}
  <g fill="#fff" opacity=".35"><rect x="380" y="470" width="170" height="5" rx="2"/><rect x="980" y="560" width="230" height="6" rx="3"/><rect x="1760" y="480" width="190" height="5" rx="2"/><rect x="90" y="590" width="260" height="7" rx="3"/><rect x="1900" y="600" width="300" height="7" rx="3"/></g>`,
);

/** As high as a crane. */
const HERON = drawing(
  600,
  1500,
  `<defs><linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="#5e86b0"/><stop offset="1" stop-color="#f2d6b3"/></linearGradient></defs>
  <rect width="600" height="1500" fill="url(#sky)"/><rect y="1330" width="600" height="170" fill="#3f7f97"/>
  <g fill="none" stroke="#d8543f" stroke-width="18"><path d="M330 1420 V330 M410 1420 V330 M330 330 h80 M120 400 L370 250 L560 400 M120 400 H560"/></g>
  <g fill="none" stroke="#d8543f" stroke-width="8">${[0, 1, 2, 3, 4, 5, 6, 7, 8, 9].map((step) => `<path d="M330 ${430 + step * 100} l80 100 M410 ${430 + step * 100} l-80 100"/>`).join("")}</g>
  <path d="M150 400 v330" stroke="#33414d" stroke-width="5"/><path d="M136 730 h28 v30 h-28z" fill="#33414d"/>
  <rect x="270" y="1410" width="200" height="50" fill="#33414d"/>
  <g transform="translate(370 250)">
    <path d="M-8 0 v-62 M14 0 v-58" stroke="#5b4334" stroke-width="5"/>
    <path d="M-62 -74 q30 -50 84 -36 q26 10 18 34 q-46 34 -102 2z" fill="#8fa6b8"/><path d="M-62 -74 q40 24 92 8 l-70 26z" fill="#6d8094"/>
    <path d="M22 -104 q40 -24 22 -60 q-14 -28 6 -44" fill="none" stroke="#dfe6ea" stroke-width="13" stroke-linecap="round"/>
    <path d="M46 -212 q22 -14 34 2 l52 12 l-52 4 q-22 12 -34 -4z" fill="#dfe6ea"/><path d="M46 -212 q-22 -6 -44 8 q26 4 46 2z" fill="#33414d"/><circle cx="66" cy="-208" r="3.500" fill="#33414d"/>
  </g>`,
);

/** Smaller than the room that it gets. */
const KNOT = drawing(
  96,
  72,
  `<rect width="96" height="72" rx="8" fill="#e9dcc4"/><g fill="none" stroke="#c08a4e" stroke-width="8" stroke-linecap="round"><path d="M10 46 h34 q20 0 20 -16 q0 -14 -16 -14 q-16 0 -16 14 v26"/><path d="M86 46 H62"/></g>`,
);

/**
 * The post starts at y = 330, behind the board that reaches down to 390, so the two join without a
 * gap. Each text is anchored at its middle, x = 300, and stays centred when the words change;
 * nothing wraps a longer one.
 */
const BERTH_SIGN = drawing(
  600,
  600,
  `<rect width="600" height="600" fill="#d5e6ea"/><rect x="276" y="330" width="48" height="270" fill="#6b4c36"/>
  <rect x="70" y="90" width="460" height="300" rx="24" fill="#23546b"/><rect x="88" y="108" width="424" height="264" rx="14" fill="none" stroke="#fff8ea" stroke-width="6"/>
  <text x="300" y="212" text-anchor="middle" font-size="76" font-weight="bold" fill="#fff8ea">Berth 9</text>
  <text x="300" y="284" text-anchor="middle" font-size="36" fill="#ffd76a">dry twice a day</text><text x="300" y="336" text-anchor="middle" font-size="36" fill="#ffd76a">ask the heron</text>`,
);

/**
 * The cloud is painted over the sun and leaves its upper left part showing.
 */
const COAST_INSTITUTE = drawing(
  160,
  160,
  `<rect width="160" height="160" fill="#f6c76b"/><circle cx="62" cy="62" r="26" fill="#fff6d8"/>
  <path d="M40 112 q-22 0 -22 -20 q0 -20 22 -20 q6 -26 34 -26 q28 0 34 24 q28 -4 30 20 q0 22 -24 22z" fill="#fff"/>
  <g stroke="#23546b" stroke-width="7" stroke-linecap="round"><path d="M52 126 l-8 18 M82 126 l-8 18 M112 126 l-8 18"/></g>`,
);

/**
 * Draws curves over one day, from 00:00 to 24:00. Each line's values have to be spread evenly over
 * that day, with the first at 0 and the last at 24, and there must be at least two. `maximum` is
 * the value at the upper edge; nothing clips a curve that goes beyond it.
 */
function chart(
  title: string,
  unit: string,
  maximum: number,
  lines: { label: string; colour: string; values: number[] }[],
) {
  // The plot's own area, with room at the left for the scale and below for the hours and the
  // legend.
  const [left, top, width, height] = [90, 110, 1060, 480];
  // Divides by the number of gaps, not of values, so that the last one lands on the right edge:
  // value 48 of 97 lies at 90 + 1060 × 48 / 96 = 620, the middle. A single value would divide zero
  // by zero.
  const x = (index: number, count: number) => left + (width * index) / (count - 1);
  // SVG counts y downwards, hence the "1 -". With a maximum of 4, a value of 2.2 lies at 110 + 480
  // × 0.45 = 326, zero at 590 and 4 at 110.
  const y = (value: number) => top + height * (1 - value / maximum);
  // Five lines at quarters of the maximum: 4 gives the labels 0 to 4, and 800 gives 0, 200, 400,
  // 600 and 800. The labels aren't rounded, so the maximum should divide well by four.
  const grid = [0, 0.25, 0.5, 0.75, 1].map((share) => {
    // Hides the outer `height` inside this callback only; `y` still reckons with the plot's 480.
    const height = y(share * maximum);
    // A text's y is its baseline, so 7 more brings the digits level with the line.
    const label = `<text x="${left - 14}" y="${height + 7}" text-anchor="end" font-size="20" fill="#65737e">${share * maximum}</text>`;
    return `<path d="M${left} ${height} h${width}" stroke="#dfe5e8" stroke-width="2"/>${label}`;
  });
  // These labels lie where `x` puts the matching value: hour 12 is at 620, like the middle one of
  // 97 values. The name hides the module's `hours` function within `chart`.
  const hours = [0, 4, 8, 12, 16, 20, 24].map((hour) => {
    const position = left + (width * hour) / 24;
    return `<text x="${position}" y="${top + height + 36}" text-anchor="middle" font-size="20" fill="#65737e">${String(hour).padStart(2, "0")}:00</text>`;
  });
  // Lines given later are painted over earlier ones.
  const curves = lines.map(({ label, colour, values }, index) => {
    const points = values
      .map((value, at) => `${x(at, values.length).toFixed(1)},${y(value).toFixed(1)}`)
      .join(" ");
    // Every entry of the legend gets 230 units: the first starts at 90, the second at 320. A long
    // label would run into the next entry.
    const legend = `<rect x="${left + index * 230}" y="${top + height + 62}" width="26" height="8" rx="4" fill="${colour}"/>
      <text x="${left + 36 + index * 230}" y="${top + height + 73}" font-size="20" fill="#33414d">${label}</text>`;
    return `<polyline points="${points}" fill="none" stroke="${colour}" stroke-width="5" stroke-linejoin="round"/>${legend}`;
  });
  // The grid comes first among the parts, so that the curves are painted over it.
  return drawing(
    1200,
    700,
    `<rect width="1200" height="700" fill="#fff"/><text x="40" y="62" font-size="30" font-weight="bold" fill="#24323c">${title}</text>
    <text x="1160" y="62" text-anchor="end" font-size="20" fill="#65737e">${unit}</text>${[...grid, ...hours, ...curves].join("")}`,
  );
}

/**
 * Samples a function evenly from 0 to 24, both included, which is the spacing that `chart`
 * expects. With 97 samples there is one each quarter of an hour, with 60 one about every 24
 * minutes.
 */
const hours = (count: number, value: (hour: number) => number) =>
  Array.from({ length: count }, (_, index) => value((24 * index) / (count - 1)));
/**
 * Swings 1.4 around 2.2, so between 0.8 and 3.6, with a full turn every 12.42 hours. High water
 * falls near 4.9 and 17.3, twice within the day that is drawn.
 */
const tide = (hour: number) => 2.2 + 1.4 * Math.sin((hour / 12.42) * 2 * Math.PI - 0.9);

/**
 * The measured curve is the predicted one with a surge of up to 0.34 around 15:00, which fades
 * over some hours, and a ripple of 0.03. Together they reach at most 3.6 + 0.34 + 0.03 = 3.97,
 * just under the maximum of 4.
 */
const TIDE_CURVE = chart("Water level at the inner gauge", "metres", 4, [
  { label: "predicted", colour: "#7fb2c4", values: hours(97, tide) },
  {
    label: "measured",
    colour: "#d8543f",
    values: hours(
      97,
      (hour) => tide(hour) + 0.34 * Math.exp(-(((hour - 15) / 4) ** 2)) + 0.03 * Math.sin(hour * 9),
    ),
  },
]);

/**
 * Before the index there are 180 ms at rest and two humps, to about 600 at 9:00 and 440 at 17:00,
 * with a ripple of 22 on top. Afterwards the values stay between 33 and 59, so on the scale to 800
 * that curve runs close to the bottom.
 */
const QUERY_TIMES = chart("Time to answer a berth search", "milliseconds, slowest of 100", 800, [
  {
    label: "before the index",
    colour: "#d8543f",
    values: hours(
      60,
      (hour) =>
        180 +
        420 * Math.exp(-(((hour - 9) / 2.5) ** 2)) +
        260 * Math.exp(-(((hour - 17) / 2) ** 2)) +
        22 * Math.sin(hour * 5),
    ),
  },
  {
    label: "after",
    colour: "#2f7d78",
    values: hours(60, (hour) => 38 + 16 * Math.sin(hour / 3) ** 2 + 5 * Math.sin(hour * 7)),
  },
]);

/**
 * One card of the list in the phone draft. Colours and labels are matched by position, so `index`
 * has to be from 0 to 4, and a sixth berth needs an entry in both lists.
 */
function phoneBerth(index: number): string {
  // Green goes with a free berth, amber with one that gets too shallow, red with a taken one.
  const states = ["#2f7d78", "#2f7d78", "#e0a43b", "#d8543f", "#2f7d78"];
  const labels = [
    "free until 18:00",
    "free until noon",
    "too shallow at 15:40",
    "taken: Petrel",
    "free all day",
  ];
  // Cards are 130 high and 150 apart, which leaves gaps of 20. The last one starts at 1000 and
  // ends at 1130, above the button at 1170; one more would run into it.
  const top = 400 + index * 150;
  // The index also gives the number and the depth: 0 is berth 5 with 3.1 m, 4 is berth 9 with 1.9
  // m. `toFixed` keeps one decimal, since 3 × 0.3 isn't exactly 0.9 in floating point.
  return `<rect x="60" y="${top}" width="680" height="130" rx="22" fill="#fff"/>
    <rect x="60" y="${top}" width="14" height="130" rx="7" fill="${states[index]}"/>
    <text x="104" y="${top + 56}" font-size="34" font-weight="bold" fill="#24323c">Berth ${index + 5}</text>
    <text x="104" y="${top + 98}" font-size="26" fill="#65737e">${labels[index]}</text>
    <text x="704" y="${top + 78}" font-size="34" text-anchor="end" fill="${states[index]}">${(3.1 - index * 0.3).toFixed(1)} m</text>`;
}

/**
 * The cards are painted after the header and start below its wavy edge.
 */
const PHONE_DRAFT = drawing(
  800,
  1300,
  `<rect width="800" height="1300" fill="#edf2f3"/><path d="M0 0 h800 v340 q-200 50 -400 10 t-400 0z" fill="#23546b"/>
  <path d="M0 290 q120 -46 240 0 t240 0 t320 -10 v70 H0z" fill="#2f7d78" opacity=".55"/>
  <text x="60" y="110" font-size="30" fill="#bfd6de">Today, 14:00</text><text x="60" y="190" font-size="64" font-weight="bold" fill="#fff">2.9 m rising</text>
  <text x="60" y="246" font-size="28" fill="#bfd6de">High water 16:12, 3.8 m</text>
  ${[0, 1, 2, 3, 4].map(phoneBerth).join("")}
  <rect x="60" y="1170" width="680" height="92" rx="46" fill="#d8543f"/><text x="400" y="1228" font-size="32" font-weight="bold" text-anchor="middle" fill="#fff">Ask for a berth</text>`,
);

/**
 * Content for an emoji has to fit a square of 64 units.
 */
const emoji = (content: string) => drawing(64, 64, content);

/**
 * The keys have to be the names of the teams, as the demo loads `team_` and the name for each of
 * them. In the waves, each arc is 40 wide, and four of them span the 160.
 */
const TEAM_ICONS = {
  tidewatch: drawing(
    160,
    160,
    `<rect width="160" height="160" fill="#23546b"/><circle cx="112" cy="46" r="16" fill="#ffe3a3"/>
    <path d="M0 92 q20 -22 40 0 t40 0 t40 0 t40 0 v68 H0z" fill="#7fb2c4"/><path d="M0 118 q20 -18 40 0 t40 0 t40 0 t40 0 v42 H0z" fill="#fff8ea"/>`,
  ),
  boathouse: drawing(
    160,
    160,
    `<rect width="160" height="160" fill="#d8543f"/><path d="M24 84 L80 34 l56 50z" fill="#fff8ea"/>
    <path d="M36 84 h88 v44 h-88z" fill="#f1dcc0"/><path d="M52 100 q28 14 56 0 q-4 24 -16 24 h-24 q-12 0 -16 -24z" fill="#2f6f63"/>`,
  ),
};

/**
 * The keys have to match `CUSTOM_EMOJIS` in `demo.ts`, which loads `emoji_` and the name. The rope
 * is the same two curves twice: broad first, then thin and dashed on top for the twist.
 */
const EMOJIS = {
  lighthouse: emoji(
    `<path d="M24 58 L28 20 h8 L40 58z" fill="#fdf6ea" stroke="#33414d"/><path d="M26 42 l1 -10 h10 l1 10z" fill="#d8543f"/>
    <rect x="27" y="12" width="10" height="9" fill="#ffd76a"/><path d="M25 12 q7 -9 14 0z" fill="#33414d"/><path d="M37 16 L62 8 v16z M27 16 L2 8 v16z" fill="#ffd76a" opacity=".6"/>`,
  ),
  high_tide: emoji(
    `<circle cx="32" cy="32" r="30" fill="#d9edf2"/><path d="M3 26 q7 -9 14 0 t15 0 t15 0 t14 0 q1 10 -2 16 a30 30 0 0 1 -54 0 q-3 -6 -2 -16z" fill="#2f7d9a"/><path d="M32 4 l9 12 h-18z" fill="#d8543f"/>`,
  ),
  ship_it: emoji(
    `<path d="M4 40 h56 l-9 16 H14z" fill="#274b5e"/><rect x="14" y="28" width="12" height="12" fill="#d8543f"/><rect x="27" y="28" width="12" height="12" fill="#e0a43b"/>
    <rect x="20" y="16" width="12" height="12" fill="#2f7d78"/><rect x="44" y="18" width="9" height="22" fill="#fdf6ea"/><circle cx="49" cy="12" r="4" fill="#9aa4ab"/>`,
  ),
  old_rope: emoji(
    `<g fill="none" stroke="#c08a4e" stroke-width="8" stroke-linecap="round"><path d="M8 44 q24 -40 42 -20 t-24 26"/><path d="M56 46 q-24 -2 -36 -24"/></g>
    <g fill="none" stroke="#8d5f2e" stroke-width="1.500" stroke-dasharray="3 4"><path d="M8 44 q24 -40 42 -20 t-24 26"/><path d="M56 46 q-24 -2 -36 -24"/></g>`,
  ),
};

/**
 * Takes the place of a portrait for `person_harbourmaster`, which has no entry in `LOOKS`. Two
 * dots and an arc on the buoy make a face.
 */
const BUOY = drawing(
  160,
  160,
  `<rect width="160" height="160" fill="#bfe0e6"/><path d="M0 116 q20 -14 40 0 t40 0 t40 0 t40 0 v44 H0z" fill="#3f7f97"/>
  <path d="M52 118 L66 46 h28 l14 72z" fill="#d8543f"/><path d="M60 78 h40 l4 18 H56z" fill="#fff8ea"/><path d="M40 118 h80 l-12 18 H52z" fill="#33414d"/>
  <path d="M80 46 V26" stroke="#33414d" stroke-width="5"/><circle cx="80" cy="22" r="9" fill="#ffd76a"/>
  <circle cx="72" cy="62" r="4" fill="#33414d"/><circle cx="88" cy="62" r="4" fill="#33414d"/><path d="M72 70 q8 6 16 0" fill="none" stroke="#33414d" stroke-width="3" stroke-linecap="round"/>`,
);

/** The plan that was found in a drawer. */
export const BOAT_PLAN = drawing(
  760,
  540,
  `<rect width="760" height="540" fill="#f7f0dd"/><g fill="none" stroke="#2b4a6b" stroke-width="2">
  <rect x="20" y="20" width="720" height="500"/><path d="M70 170 q300 60 620 -20 q-40 130 -180 140 H250 q-130 -10 -180 -120z"/>
  <path d="M92 208 q290 50 580 -10 M130 246 q240 30 500 -6" stroke-width="1.200"/><path d="M70 400 q300 -90 620 0 q-320 90 -620 0z"/><path d="M70 400 h620" stroke-dasharray="10 6" stroke-width="1.200"/>
  <path d="M360 168 V60 M360 66 l90 96 h-90z" stroke-width="1.500"/><path d="M220 232 h150 v12 h-150z" stroke="#a63c32" stroke-width="2.500"/></g>
  <g fill="#2b4a6b" font-size="15"><text x="40" y="56" font-size="24">Wilhelmine, 1950</text><text x="40" y="500">Scale 1 : 20. Length 7.20 m, beam 2.10 m, draught 0.60 m</text>
  <text x="222" y="226" fill="#a63c32">plank 7a (never built?)</text></g>`,
);

/**
 * The position becomes part of the file's name, from `somebody_0` to `somebody_5`. Append new
 * colours at the end, or the existing names change their colour.
 */
const SILHOUETTE_COLOURS = ["#6d8fa6", "#b07d62", "#7a9e7e", "#a680a8", "#c79a4b", "#5f8f8f"];

/**
 * Head and shoulders are white at 85 percent, so a little of the colour shines through. The
 * shoulders go down to 164, past the lower edge.
 */
const silhouette = (colour: string) =>
  drawing(
    160,
    160,
    `<rect width="160" height="160" fill="${colour}"/><circle cx="80" cy="64" r="32" fill="#fff" opacity=".85"/><path d="M22 164 q0 -54 58 -54 t58 54z" fill="#fff" opacity=".85"/>`,
  );

/** By the name of the file. */
export const DRAWINGS: Record<string, Drawing> = {
  harbour_morning: HARBOUR_MORNING,
  boatshed: BOATSHED,
  tide_curve: TIDE_CURVE,
  query_times: QUERY_TIMES,
  phone_draft: PHONE_DRAFT,
  coast: COAST,
  heron: HERON,
  knot: KNOT,
  berth_sign: BERTH_SIGN,
  coast_institute: COAST_INSTITUTE,
  person_harbourmaster: BUOY,
  ...Object.fromEntries(Object.entries(TEAM_ICONS).map(([name, icon]) => [`team_${name}`, icon])),
  ...Object.fromEntries(Object.entries(EMOJIS).map(([name, icon]) => [`emoji_${name}`, icon])),
  ...Object.fromEntries(SILHOUETTE_COLOURS.map((colour, index) => [`somebody_${index}`, silhouette(colour)])),
  ...Object.fromEntries(
    Object.entries(LOOKS).map(([username, look]) => {
      // `drawPortrait` returns bare markup, so the size is added here and has to match the one in
      // that markup. Portraits are spread last: an entry for harbourmaster in `LOOKS` would
      // replace the buoy.
      return [`person_${username}`, { width: 160, height: 160, svg: drawPortrait(look) }];
    }),
  ),
};
