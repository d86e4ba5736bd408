import { createHash, randomBytes } from 'node:crypto';
import { isRecord, parseJson, readJson, sendJson } from './http';
import type { Handler } from './web';

const INSTALLATIONS = /^\/v1\/projects\/[^/]+\/installations(\/[\w-]+\/authTokens:generate)?$/;
const REMOTE_CONFIG = /^\/v1\/projects\/[^/]+\/namespaces\/firebase:fetch$/;

/** Remote Config, and the Installations service that every client asks for an id first. */
export function createConfig(values: Readonly<Record<string, string>>): Handler {
  const etag = `"${createHash('sha256').update(JSON.stringify(values)).digest('base64url')}"`;
  return async (request, response, { pathname }) => {
    const installation = INSTALLATIONS.exec(pathname);
    if (installation) {
      const authToken = { token: newToken(), expiresIn: '604800s' };
      const { fid } = await readJson(request);
      const id = typeof fid === 'string' && /^[\w-]{22}$/.test(fid) ? fid : `c${newToken().slice(0, 21)}`;
      sendJson(response, installation[1] ? authToken : { fid: id, refreshToken: newToken(), authToken });
      return true;
    }
    if (!REMOTE_CONFIG.test(pathname)) return false;
    response.setHeader('ETag', etag);
    const known = request.headers['if-none-match'] === etag;
    sendJson(response, known ? { state: 'NO_CHANGE' } : { state: 'UPDATE', entries: values, templateVersion: '1' });
    return true;
  };
}

/** The default values in the file that `firebase deploy` publishes. Conditions are for the cloud's console. */
export function readParameters(template: string): Record<string, string> {
  const file = parseJson(template);
  const parameters = isRecord(file) && isRecord(file.parameters) ? file.parameters : {};
  const valueOf = (parameter: unknown) =>
    isRecord(parameter) && isRecord(parameter.defaultValue) ? String(parameter.defaultValue.value ?? '') : '';
  return Object.fromEntries(Object.entries(parameters).map(([name, parameter]) => [name, valueOf(parameter)]));
}

/** Nothing here is protected by it: the services check the sign-in. */
const newToken = () => randomBytes(32).toString('base64url');
