/*
 * Starts a Vite server on a free port that answers addresses beginning with "/list" with one fixed
 * page, whose script loads the list straight from the sources. The caller gets the address and
 * must call close when done.
 */
import { fileURLToPath } from "node:url";
import { createViteServer } from "vitest/node";

const PAGE = `<!doctype html><style>
  html, body { height: 100%; margin: 0; overflow: hidden; overscroll-behavior: none; }
  * { scrollbar-width: thin; scrollbar-color: #80808080 transparent; }
  #root { display: flex; height: 100%; }
</style><div id="root"></div><script type="module" src="/e2e/harness/reading_list.tsx"></script>`;
/**
 * Comes after PAGE in the answer, so with equal specificity its scrollbar-width wins over "thin".
 */
const BARE = "<style>* { scrollbar-width: none; }</style>";

export interface ListServer {
  url: string;
  close(): Promise<void>;
}

/** Serves the list of messages alone, as it stands in the sources. With "?bare" its page has no scrollbars. */
export async function serveList(): Promise<ListServer> {
  const server = await createViteServer({
    configFile: false,
    logLevel: "error",
    cacheDir: ".cache/vite",
    server: { port: 0, hmr: false, ws: false, watch: null },
    resolve: {
      alias: [{ find: "@", replacement: fileURLToPath(new URL("../../src", import.meta.url)) }],
      extensions: [".web.tsx", ".web.ts", ".tsx", ".ts", ".js", ".json"],
    },
    optimizeDeps: {
      noDiscovery: true,
      include: [
        "react",
        "react/jsx-dev-runtime",
        "react/jsx-runtime",
        "react-dom",
        "react-dom/client",
        "react-redux",
      ],
    },
    plugins: [
      {
        name: "page",
        configureServer({ middlewares }) {
          // Added directly in configureServer, it runs ahead of Vite's own middlewares, which
          // still get the requests for modules through next.
          middlewares.use((request, response, next) => {
            if (!request.url?.startsWith("/list")) {
              return next();
            }
            response.writeHead(200, { "content-type": "text/html" });
            response.end(PAGE + (request.url.endsWith("bare") ? BARE : ""));
          });
        },
      },
    ],
  });
  await server.listen();
  // Port 0 lets the system choose a port, so the number is known only once the server listens.
  const address = server.httpServer?.address();
  return {
    url: `http://localhost:${typeof address === "object" ? address?.port : ""}/list`,
    close: () => server.close(),
  };
}
