const startApp = () => {
  let getDeviceId = async () => '';
  jest.isolateModules(() => ({ getDeviceId } = jest.requireActual('./deviceId')));
  return getDeviceId;
};

test('a phone keeps its id over restarts', async () => {
  const storage = jest.requireMock('@react-native-async-storage/async-storage');
  jest.doMock('@react-native-async-storage/async-storage', () => storage);
  const getDeviceId = startApp();
  const [id, same] = await Promise.all([getDeviceId(), getDeviceId()]);
  expect(id).toMatch(/\w{10}/);
  expect([same, await startApp()()]).toEqual([id, id]);
});
