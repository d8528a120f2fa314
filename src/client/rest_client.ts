import { reportEvent } from "@/client/analytics";
import { invalidResponse, refusedByServer } from "@/client/client_error";
import { fetchEtag } from "@/client/etag_cache";
import type { HttpRequestOptions, HttpResponse } from "@/platform/network/http";
import { parseJson } from "@/utils/parse_json";
import { takeStep } from "@/utils/steps";

export interface RestResponse<T> {
  response: HttpResponse;
  headers: Headers;
  data: T;
}

/** What all requests share, and what the server has told about itself. Its routes stand in `routes/`. */
class RestClient {
  serverVersion = "";
  clusterId = "";
  token = "";
  csrf = "";
  url = "";
  urlVersion = "/api/v4";
  userAgent: string | null = null;
  enableLogging = false;
  defaultHeaders: Record<string, string> = {};
  userId = "";
  diagnosticId = "";
  includeCookies = true;

  /** Aborted when the session ends: what was asked for one user must not reach the next. */
  #session = new AbortController();

  getUrl(): string {
    return this.url;
  }

  /** The session of one server is no other server's business. */
  setUrl(url: string): void {
    if (url === this.url) {
      return;
    }
    this.abortRequests();
    this.token = "";
    this.url = url;
  }

  setUserAgent(userAgent: string): void {
    this.userAgent = userAgent;
  }

  getToken(): string {
    return this.token;
  }

  setToken(token: string): void {
    if (this.token && !token) {
      this.abortRequests();
    }
    this.token = token;
  }

  setCSRF(csrf: string | undefined): void {
    this.csrf = csrf ?? "";
  }

  setAcceptLanguage(locale: string): void {
    this.defaultHeaders["Accept-Language"] = locale;
  }

  setEnableLogging(enable: boolean): void {
    this.enableLogging = enable;
  }

  setIncludeCookies(include: boolean): void {
    this.includeCookies = include;
  }

  setUserId(userId: string): void {
    this.userId = userId;
  }

  setDiagnosticId(diagnosticId: string): void {
    this.diagnosticId = diagnosticId;
  }

  getServerVersion(): string {
    return this.serverVersion;
  }

  getUrlVersion(): string {
    return this.urlVersion;
  }

  getBaseRoute(): string {
    return this.url + this.urlVersion;
  }

  /** Aborted when the session ends that is running now. */
  get sessionSignal(): AbortSignal {
    return this.#session.signal;
  }

  /** Everything under way fails as if the server had not answered, changes nothing here, and leads nowhere. */
  abortRequests(): void {
    takeStep();
    this.#session.abort();
    this.#session = new AbortController();
  }

  /** Forgets user and server at once, so that whatever starts next starts from nothing. */
  endSession(): void {
    this.abortRequests();
    this.csrf = "";
    this.serverVersion = "";
    this.token = "";
    this.url = "";
    this.userId = "";
  }

  /** Token, cookies and custom headers are for the chat server only. */
  isOwnUrl(url: string): boolean {
    return url.startsWith(`${this.url}/`);
  }

  getOptions(options: HttpRequestOptions): HttpRequestOptions {
    const headers: Record<string, string> = { "X-Requested-With": "XMLHttpRequest", ...this.defaultHeaders };
    if (this.token) {
      headers.Authorization = `BEARER ${this.token}`;
    }
    if (this.csrf && options.method && options.method.toLowerCase() !== "get") {
      headers["X-CSRF-Token"] = this.csrf;
    }
    if (this.userAgent) {
      headers["User-Agent"] = this.userAgent;
    }
    return {
      ...options,
      ...(this.includeCookies && { credentials: "include" }),
      headers: { ...headers, ...options.headers },
    };
  }

  async doFetch<T>(url: string, options: HttpRequestOptions): Promise<T> {
    const { data } = await this.doFetchWithResponse<T>(url, options);
    return data;
  }

  /** Serves tools that load no transport; the app replaces it before the first request. */
  async doFetchWithResponse<T>(url: string, options: HttpRequestOptions): Promise<RestResponse<T>> {
    const response = await fetchEtag(url, this.getOptions(options));
    const data = parseJson(await response.text());
    if (data === undefined) {
      throw invalidResponse(this.url, url);
    }
    this.learnServerVersion(response.headers);
    this.learnClusterId(response.headers);
    if (!response.ok) {
      throw refusedByServer(this.url, url, data);
    }
    return { response, headers: response.headers, data };
  }

  /** An answer out of a cache may name the version of last month. */
  learnServerVersion(headers: Headers): void {
    const version = headers.get("X-Version-Id");
    if (version && !headers.get("Cache-Control")) {
      this.serverVersion = version;
    }
  }

  learnClusterId(headers: Headers): void {
    this.clusterId = headers.get("X-Cluster-Id") || this.clusterId;
  }

  trackEvent(category: string, event: string, properties: Record<string, unknown> = {}): void {
    const common = { category, type: event, user_actual_id: this.userId };
    reportEvent(event, this.diagnosticId, { ...common, ...properties });
  }
}

export const restClient = new RestClient();
