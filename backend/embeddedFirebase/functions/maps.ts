import type { ServerResponse } from 'node:http';
import { HttpError } from '../http';

/** Stands in for the outside service of map pictures, at the same path. */
export function answerMaps(response: ServerResponse, url: URL): boolean {
  if (url.pathname !== '/maps/api/staticmap') return false;
  answerPicture(response, url);
  return true;
}

function answerPicture(response: ServerResponse, url: URL): void {
  const { latitude, longitude } = readPosition(url.searchParams.get('markers'));
  const [, width, height] = /^(\d{1,4})x(\d{1,4})$/.exec(url.searchParams.get('size') ?? '') ?? [];
  if (!width || !height) throw new HttpError(400, 'INVALID_ARGUMENT', 'The size must be as 400x300.');
  const [x, y] = [Number(width) / 2, Number(height) / 2];
  response.writeHead(200, { 'Content-Type': 'image/svg+xml; charset=utf-8', 'Cache-Control': 'max-age=86400' });
  response.end(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
<defs><pattern id="streets" width="90" height="70" patternUnits="userSpaceOnUse" patternTransform="rotate(12)">
<rect width="90" height="70" fill="#e8ece4"/><path d="M0 35H90M45 0V70" stroke="#fff" stroke-width="9"/></pattern></defs>
<rect width="100%" height="100%" fill="url(#streets)"/>
<path d="M${x} ${y}c-4-9-13-14-13-24a13 13 0 0 1 26 0c0 10-9 15-13 24z" fill="#d93025" stroke="#fff" stroke-width="2"/>
<text x="${x}" y="${y + 22}" text-anchor="middle" font-family="sans-serif" font-size="12" fill="#444">${latitude.toFixed(5)}, ${longitude.toFixed(5)}</text>
</svg>`);
}

function readPosition(text: string | null): { latitude: number; longitude: number } {
  const [latitude = Number.NaN, longitude = Number.NaN] = (text ?? '')
    .split(',')
    .map((part) => Number(part || Number.NaN));
  if (!(Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180)) {
    throw new HttpError(400, 'INVALID_ARGUMENT', 'The position must be as 52.5,13.4.');
  }
  return { latitude, longitude };
}
