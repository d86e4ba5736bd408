import type { IncomingMessage, ServerResponse } from 'node:http';
import { clientAddress, isAtThisMachine } from '../callers/machine';
import type { Peer, Store, Verify } from '../contracts';
import { bearer, HttpError, readBody, readJson, sendFailure, sendJson } from '../http';
import { openAccounts } from './accounts';
import { resetPassword, sendOobCode } from './actions';
import { adminOperations } from './admin';
import { openCodes } from './codes';
import { lookup, remove, update } from './profile';
import { signInWithIdp } from './providers';
import type { AuthService, Operation } from './service';
import { openSessions, type SessionTokens } from './sessions';
import { createAuthUri, signInWithPassword, signUp } from './signIn';
import { createTokens } from './tokens';

export type { ActionMail } from './service';

export interface AuthOptions extends Pick<AuthService, 'testAccounts' | 'sendMail' | 'actionLink'> {
  store: Store;
  project: string;
  developerIds: readonly string[];
  /** Whether a connection is one of the server's own code. */
  isInternal(socket: Peer): boolean;
  onSignInsEnded?(account: string): Promise<void>;
}

export interface Auth {
  verify: Verify;
  /** Answers sign-in calls; false when the path is none of them. */
  handle(request: IncomingMessage, response: ServerResponse, url: URL): Promise<boolean>;
}

const operations = new Map<string, Operation>([
  ['signUp', signUp],
  ['signInWithPassword', signInWithPassword],
  ['signInWithIdp', signInWithIdp],
  ['createAuthUri', createAuthUri],
  ['lookup', lookup],
  ['update', update],
  ['delete', remove],
  ['sendOobCode', sendOobCode],
  ['resetPassword', resetPassword],
]);

const LONGEST_BODY = 65_536;

export function createAuth({
  store,
  project,
  developerIds,
  isInternal,
  onSignInsEnded,
  ...options
}: AuthOptions): Auth {
  const accounts = openAccounts(store, onSignInsEnded);
  const tokens = createTokens(store, project, developerIds);
  const sessions = openSessions(store, accounts, tokens);
  const service: AuthService = { ...options, accounts, tokens, sessions, codes: openCodes(store) };

  const verify: Verify = (token, socket) => {
    if (token === 'owner' && isInternal(socket)) return 'admin';
    const claims = tokens.read(token);
    const account = claims && accounts.get(claims.sub);
    return account && !account.disabled && claims.auth_time >= account.validSince ? claims : null;
  };

  async function answer(request: IncomingMessage, admin: boolean, name: string): Promise<object> {
    if (!admin) {
      const operation = operations.get(name);
      if (!operation) throw unknownOperation();
      const testAccounts = service.testAccounts && isAtThisMachine(request);
      return operation({ ...service, testAccounts }, await readJson(request, LONGEST_BODY), clientAddress(request));
    }
    if (verify(bearer(request) ?? '', request.socket) !== 'admin') {
      throw new HttpError(403, 'PERMISSION_DENIED', 'Only the server itself may do this.');
    }
    const operation = adminOperations.get(name);
    if (!operation) throw unknownOperation();
    return operation(service, await readJson(request));
  }

  return {
    verify,
    async handle(request, response, { pathname }) {
      if (pathname === '/securetoken.googleapis.com/v1/token') {
        const form = new URLSearchParams((await readBody(request, LONGEST_BODY)).toString('utf8'));
        sendJson(response, renewal(await sessions.renew(form.get('refresh_token') ?? ''), project));
        return true;
      }
      const call = /^\/identitytoolkit\.googleapis\.com\/v1\/(projects\/[^/]+\/)?accounts(?::([a-zA-Z]+))?$/.exec(
        pathname,
      );
      if (!call) return false;
      try {
        sendJson(response, await answer(request, call[1] !== undefined, call[2] ?? 'create'));
      } catch (error) {
        if (!isAboutToken(error)) throw error;
        // An app whose clock was set back opens with an old token. Whether its sign-in is over, the refresh token tells.
        sendFailure(response, 401, 'The token is not valid.');
      }
      return true;
    },
  };
}

function renewal({ idToken, refreshToken, expiresIn, localId }: SessionTokens, project: string): object {
  return {
    access_token: idToken,
    id_token: idToken,
    refresh_token: refreshToken,
    expires_in: expiresIn,
    token_type: 'Bearer',
    user_id: localId,
    project_id: project,
  };
}

const isAboutToken = (error: unknown) => error instanceof HttpError && error.message === 'INVALID_ID_TOKEN';

const unknownOperation = () => new HttpError(404, 'NOT_FOUND', 'There is no such call.');
