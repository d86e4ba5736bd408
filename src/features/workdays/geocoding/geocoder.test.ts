import { vi } from 'vitest';
import { Geocoder } from './geocoder';

vi.mock('./hereOAuth', () => ({ getHereOAuth: () => ({ getToken: async () => ({ accessToken: 'token' }) }) }));
vi.mock('@/services/server/serverUrl', () => ({ getServerUrl: () => 'http://127.0.0.1' }));

test('a position is asked for until it has an address, and never after', async () => {
  const service = vi
    .spyOn(globalThis, 'fetch')
    .mockResolvedValueOnce(new Response(null, { status: 503 }))
    .mockResolvedValueOnce(Response.json({ items: [] }))
    .mockResolvedValueOnce(Response.json({ items: [{ address: { label: 'Wharf' } }] }));
  const ask = () => Geocoder.geocode({ latitude: 1, longitude: 2 }).catch(() => 'failed');

  expect([await ask(), await ask(), await ask(), await ask()]).toEqual(['failed', undefined, 'Wharf', 'Wharf']);
  expect(service).toHaveBeenCalledTimes(3);
});
