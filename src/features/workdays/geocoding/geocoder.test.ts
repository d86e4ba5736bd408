import { vi } from 'vitest';
import { Geocoder } from './geocoder';

vi.mock('./hereOAuth', () => ({ getHereOAuth: () => ({ getToken: async () => ({ accessToken: 'token' }) }) }));
const settings = vi.hoisted(() => ({ GEOCODING_URL: '' }));
vi.mock('@/settings', () => ({ settings }));

test('without a service a position is called by its coordinates', async () => {
  expect(await Geocoder.geocode({ latitude: 52.5, longitude: -13.412345 })).toBe('52.50000, -13.41235');
});

test('a position is asked for until it has an address, and never after', async () => {
  settings.GEOCODING_URL = 'http://127.0.0.1';
  const service = vi
    .spyOn(globalThis, 'fetch')
    .mockResolvedValueOnce(new Response(null, { status: 503 }))
    .mockResolvedValueOnce(Response.json({ items: [] }))
    .mockResolvedValueOnce(Response.json({ items: [{ address: { label: 'Wharf' } }] }));
  const ask = () => Geocoder.geocode({ latitude: 1, longitude: 2 }).catch(() => 'failed');

  expect([await ask(), await ask(), await ask(), await ask()]).toEqual(['failed', undefined, 'Wharf', 'Wharf']);
  expect(service).toHaveBeenCalledTimes(3);
});
