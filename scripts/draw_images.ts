/*
 * Renders SVG drawings in one Chromium page, each at its own pixel size, and writes them as PNG
 * files to the paths in a table. Several app icons come from one template, which takes the mark, a
 * corner and a scale. The paths are relative, so it has to run from the project's root.
 */
import { readFileSync, writeFileSync } from "node:fs";
import { chromium } from "@playwright/test";
import { requireChromium } from "./chromium.ts";

/** Draws the app's pictures from the vector files in assets/drawings. Run by hand after a change there. */
const read = (name: string): string => readFileSync(`assets/drawings/${name}.svg`, "utf8");
/**
 * The mark goes inside the template's own svg element, so its outer tags have to go.
 */
const mark = read("mark").replace(/<\/?svg[^>]*>/g, "");
const icon = (corner: number, scale: number): string =>
  read("icon").replace("{corner}", String(corner)).replace("{scale}", String(scale)).replace("{mark}", mark);

/**
 * The foreground icon widens the mark's view box by 128 units on each side, so its 512 units fill
 * two thirds of 768.
 */
const PICTURES: [path: string, size: number, drawing: string][] = [
  ["assets/images/icon.png", 1024, icon(0, 0.92)],
  ["assets/images/icon_foreground.png", 1024, read("mark").replace("0 0 512 512", "-128 -128 768 768")],
  ["assets/images/notification_icon.png", 96, read("notification")],
  ["public/icons/icon-192.png", 192, icon(112, 0.94)],
  ["public/icons/icon-512.png", 512, icon(112, 0.94)],
  ["public/icons/icon-maskable-512.png", 512, icon(0, 0.74)],
  ["public/favicon.png", 64, icon(112, 1.05)],
  ["assets/images/gitlab.png", 72, read("gitlab")],
  ["assets/images/pin.png", 111, read("pin")],
];

const browser = await chromium.launch({ executablePath: requireChromium() });
const page = await browser.newPage();
for (const [path, size, drawing] of PICTURES) {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(
    `<style>*{margin:0}svg{display:block;width:${size}px;height:${size}px}</style>${drawing}`,
  );
  writeFileSync(path, await page.screenshot({ omitBackground: true }));
}
await browser.close();
