import type { ServerHttp2Stream } from 'node:http2';
import { HttpError } from '../../http';
import { invalid, publicError, rpcCode } from '../errors';
import { asRecord, type Message } from '../wire';
import type { GrpcMethod } from './grpcMethods';
import type { Stream } from './stream';

const largestMessage = 12 * 1024 * 1024;
/** One byte says whether the message is compressed, four how long it is. */
const prefixLength = 5;

/** Reads and writes the messages of one call. The status follows at the end, in the trailers. */
export function connect(
  http: ServerHttp2Stream,
  method: GrpcMethod,
  receive: (message: Message, stream: Stream) => void,
): Stream {
  let waiting = Buffer.alloc(0);
  let status = { 'grpc-status': '0', 'grpc-message': '' };
  let over = false;

  const stream: Stream = {
    send(message) {
      if (over || http.destroyed) return;
      const content = method.encode(message);
      const prefix = Buffer.alloc(prefixLength);
      prefix.writeUInt32BE(content.length, 1);
      http.write(Buffer.concat([prefix, content]));
    },
    fail(error) {
      if (over) return;
      status = { 'grpc-status': String(rpcCode(error)), 'grpc-message': encodeURI(error.message) };
      stream.close();
    },
    close() {
      if (over) return;
      over = true;
      if (!http.destroyed) http.end();
    },
  };

  function read(data: Buffer): void {
    waiting = Buffer.concat([waiting, data]);
    while (!over && waiting.length >= prefixLength) {
      const end = prefixLength + waiting.readUInt32BE(1);
      if (end > largestMessage) throw new HttpError(413, 'RESOURCE_EXHAUSTED', 'The request is too large.');
      if (waiting.length < end) return;
      const content = waiting.subarray(prefixLength, end);
      waiting = waiting.subarray(end);
      receive(decode(method, content), stream);
    }
  }

  http.respond({ ':status': 200, 'content-type': 'application/grpc' }, { waitForTrailers: true });
  http.on('wantTrailers', () => http.sendTrailers(status));
  http.on('error', () => stream.close());
  http.on('data', (data: Buffer) => {
    try {
      read(data);
    } catch (error) {
      stream.fail(publicError(error));
    }
  });
  return stream;
}

function decode(method: GrpcMethod, content: Uint8Array): Message {
  try {
    return asRecord(method.decode(content), 'A message');
  } catch {
    throw invalid('The message cannot be read.');
  }
}
