import { createRequire } from 'node:module';
import { fromProto3JSON, type JSONValue, toProto3JSON } from 'proto3-json-serializer';
import protobuf from 'protobufjs';
import type { Message } from '../wire';

/** Translates the messages of one method between their binary form and the JSON form that everything here works with. */
export interface GrpcMethod {
  name: string;
  streamsRequests: boolean;
  decode(data: Uint8Array): unknown;
  encode(message: Message): Uint8Array;
}

/** The methods of the service by the path that clients call. */
export function loadGrpcMethods(): ReadonlyMap<string, GrpcMethod> {
  const definitions = createRequire(import.meta.url).resolve('@google-cloud/firestore/build/protos/v1.json');
  const root = protobuf.loadSync(definitions);
  // Sent by transactions of the client SDK that leave a document as they read it; the public definitions lack it.
  root.lookupType('google.firestore.v1.Write').oneofs.operation?.add(new protobuf.Field('verify', 5, 'string'));
  const service = root.lookupService('google.firestore.v1.Firestore');
  return new Map(
    service.methodsArray.map((method) => {
      method.resolve();
      const { resolvedRequestType: request, resolvedResponseType: response } = method;
      if (!request || !response) throw new Error(`The messages of ${method.name} are not defined.`);
      return [
        `/google.firestore.v1.Firestore/${method.name}`,
        {
          name: method.name,
          streamsRequests: method.requestStream === true,
          decode: (data) => toProto3JSON(request.decode(data)),
          encode: (message) => response.encode(fromProto3JSON(response, toJson(message)) ?? {}).finish(),
        },
      ];
    }),
  );
}

const toJson = (message: Message): JSONValue => JSON.parse(JSON.stringify(message));
