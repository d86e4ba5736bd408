import { Agent, type ClientRequest, type IncomingHttpHeaders, request } from 'node:http';

const agent = new Agent({ keepAlive: true });

/** As much of a browser's XMLHttpRequest as the SDK's browser build needs to run in Node. */
export class NodeXhr {
  readyState = 0;
  status = 0;
  statusText = '';
  responseText = '';
  responseType = '';
  withCredentials = false;
  onreadystatechange: (() => void) | null = null;
  private readonly headers: Record<string, string> = {};
  private received: IncomingHttpHeaders = {};
  private call: ClientRequest | undefined;
  private method = 'GET';
  private url = '';

  get response(): string {
    return this.responseText;
  }

  open(method: string, url: string): void {
    this.method = method;
    this.url = url;
    this.advance(1);
  }

  setRequestHeader(name: string, value: string): void {
    this.headers[name] = value;
  }

  getResponseHeader(name: string): string | null {
    const value = this.received[name.toLowerCase()];
    return value === undefined ? null : String(value);
  }

  getAllResponseHeaders(): string {
    return Object.entries(this.received)
      .map(([name, value]) => `${name}: ${String(value)}`)
      .join('\r\n');
  }

  send(body?: string | null): void {
    const fail = () => {
      if (this.readyState === 4) return;
      this.status = 0;
      this.advance(4);
    };
    this.call = request(this.url, { method: this.method, headers: this.headers, agent }, (response) => {
      this.status = response.statusCode ?? 0;
      this.statusText = response.statusMessage ?? '';
      this.received = response.headers;
      this.advance(2);
      response.setEncoding('utf8');
      response.on('data', (text: string) => {
        this.responseText += text;
        this.advance(3);
      });
      response.on('end', () => this.advance(4)).on('error', fail);
    });
    this.call.on('error', fail).end(body ?? undefined);
  }

  abort(): void {
    this.onreadystatechange = null;
    this.call?.destroy();
  }

  private advance(state: number): void {
    this.readyState = state;
    this.onreadystatechange?.();
  }
}
