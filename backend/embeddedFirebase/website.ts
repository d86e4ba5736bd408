import { createFileServer } from './fileServer';
import type { Handler } from './web';

const FOR_EVER = 'public, max-age=31536000, immutable';

/** Safari keeps a page that was left, and with it the databases that the app opens anew, unless told so over HTTPS. */
const NEVER = 'no-store';

/** The built web app. An address that is no file is a screen of the app, so it gets the page. */
export function createWebsite(folder: string): Handler {
  const files = createFileServer(folder);
  return (request, response, { pathname }) => {
    // The names of these files change with their contents. A page from before an update may ask for parts that are
    // gone: it must not get a page in their place.
    if (pathname.startsWith('/assets/')) return files.send(request, response, pathname, FOR_EVER);
    // What others ask a site for, such as which phone apps open its links.
    if (pathname.startsWith('/.well-known/')) return files.send(request, response, pathname);
    return files.has(pathname)
      ? files.send(request, response, pathname)
      : files.send(request, response, '/index.html', NEVER);
  };
}
