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
  // Streets would be taken for real ones. Low windows show only the middle 56 points.
  response.end(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
<rect width="100%" height="100%" fill="#efece6"/>
<path d="M${x} ${y + 7}c-4-8-11-12-11-20a11 11 0 0 1 22 0c0 8-7 12-11 20z" fill="#0b7285"/>
<circle cx="${x}" cy="${y - 13}" r="4" fill="#fff"/>
<text x="${x}" y="${y + 23}" text-anchor="middle" font-family="sans-serif" font-size="12" fill="#4c6069">${latitude.toFixed(5)}, ${longitude.toFixed(5)}</text>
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
