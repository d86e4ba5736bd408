import { createHash, randomBytes } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { readJson, sendJson } from './http';

const INSTALLATIONS = /^\/v1\/projects\/[^/]+\/installations(\/[\w-]+\/authTokens:generate)?$/;
const REMOTE_CONFIG = /^\/v1\/projects\/[^/]+\/namespaces\/firebase:fetch$/;

/** Remote Config, and the Installations service that every client asks for an id first. */
export function createConfig(values: Readonly<Record<string, string>>) {
  const etag = `"${createHash('sha256').update(JSON.stringify(values)).digest('base64url')}"`;
  return async (request: IncomingMessage, response: ServerResponse, path: string): Promise<boolean> => {
    const installation = INSTALLATIONS.exec(path);
    if (installation) {
      const authToken = { token: newToken(), expiresIn: '604800s' };
      const { fid } = await readJson(request);
      const id = typeof fid === 'string' && /^[\w-]{22}$/.test(fid) ? fid : `c${newToken().slice(0, 21)}`;
      sendJson(response, installation[1] ? authToken : { fid: id, refreshToken: newToken(), authToken });
      return true;
    }
    if (!REMOTE_CONFIG.test(path)) return false;
    response.setHeader('ETag', etag);
    const known = request.headers['if-none-match'] === etag;
    sendJson(response, known ? { state: 'NO_CHANGE' } : { state: 'UPDATE', entries: values, templateVersion: '1' });
    return true;
  };
}

/** Nothing here is protected by it: the services check the sign-in. */
const newToken = () => randomBytes(32).toString('base64url');
