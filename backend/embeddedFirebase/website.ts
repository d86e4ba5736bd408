import { createFileServer } from './fileServer';
import type { Handler } from './web';

const FOR_EVER = 'public, max-age=31536000, immutable';

/** The built web app. An address that is no file is a screen of the app, so it gets the page. */
export function createWebsite(folder: string): Handler {
  const files = createFileServer(folder);
  return (request, response, { pathname }) => {
    // The names of these files change with their contents. A page from before an update may ask for parts that are
    // gone: it must not get a page in their place.
    if (pathname.startsWith('/assets/')) return files.send(request, response, pathname, FOR_EVER);
    // What others ask a site for, such as which phone apps open its links.
    if (pathname.startsWith('/.well-known/')) return files.send(request, response, pathname);
    return files.send(request, response, files.has(pathname) ? pathname : '/index.html');
  };
}
