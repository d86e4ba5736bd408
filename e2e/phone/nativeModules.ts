import type * as FileSystem from 'expo-file-system/legacy';
import type * as ImagePicker from 'expo-image-picker';
import type * as Location from 'expo-location';
import type { NotificationRequestInput } from 'expo-notifications';
import type { GeoPosition } from '@/domain/records/workDay';
import { type Phone, type Run, typeOf } from './phone';

/** What native code does for one run of the app, by the names that the app imports. */
export const nativeModules = (phone: Phone, run: Run): Record<string, () => object> => ({
  '@react-native-async-storage/async-storage': () => withDefault(createStorage(phone, run)),
  '@react-native-community/netinfo': () => withDefault(createNetInfo(phone, run)),
  'expo-background-task': () => ({ BackgroundTaskResult: {}, registerTaskAsync: done, unregisterTaskAsync: done }),
  'expo-file-system': () => createFileHandles(phone),
  'expo-file-system/legacy': () => createFileSystem(phone),
  'expo-image-picker': () => createImagePicker(phone),
  'expo-intent-launcher': () => ({}),
  'expo-location': () => createLocation(phone, run),
  'expo-notifications': () => createNotifications(phone),
  'expo-task-manager': () => ({ defineTask: done, isTaskRegisteredAsync: async () => false }),
  'react-native-maps': () => createMaps(phone),
  'react-native-webview': () => ({}),
});

const done = async () => {};
const withDefault = (module: object) => ({ __esModule: true, default: module, ...module });

/** What a run writes after its end is lost. */
function createStorage(phone: Phone, run: Run) {
  const { storage } = phone;
  const set = (key: string, value: string) => void (phone.run === run && storage.set(key, value));
  const remove = (key: string) => void (phone.run === run && storage.delete(key));
  return {
    getItem: async (key: string) => storage.get(key) ?? null,
    setItem: async (key: string, value: string) => set(key, value),
    removeItem: async (key: string) => remove(key),
    getAllKeys: async () => [...storage.keys()],
    multiGet: async (keys: string[]) => keys.map((key) => [key, storage.get(key) ?? null]),
    multiSet: async (entries: [string, string][]) => entries.forEach(([key, value]) => set(key, value)),
    multiRemove: async (keys: string[]) => keys.forEach(remove),
  };
}

function createNetInfo(phone: Phone, { connectionListeners }: Run) {
  const read = () => ({ isConnected: phone.isOnline, isInternetReachable: phone.isOnline });
  return {
    addEventListener(onChange: (state: object) => void) {
      const tell = () => onChange(read());
      connectionListeners.add(tell);
      setTimeout(tell);
      return () => connectionListeners.delete(tell);
    },
    fetch: async () => read(),
  };
}

function createFileSystem({ files }: Phone): Partial<typeof FileSystem> {
  const read = (address: string) => {
    const file = files.get(address);
    if (!file) throw new Error(`There is no file ${address}.`);
    return file;
  };
  return {
    cacheDirectory: 'file:///cache/',
    documentDirectory: 'file:///documents/',
    makeDirectoryAsync: done,
    copyAsync: async ({ from, to }) => void files.set(to, read(from)),
    deleteAsync: async (address) => void files.delete(address),
    readDirectoryAsync: async (folder) =>
      [...files.keys()].filter((address) => address.startsWith(folder)).map((address) => address.slice(folder.length)),
  };
}

function createFileHandles({ files }: Phone) {
  class File {
    readonly uri: string;
    constructor(...parts: string[]) {
      this.uri = parts.join('');
    }
    get exists(): boolean {
      return files.has(this.uri);
    }
    get size(): number | null {
      return files.get(this.uri)?.length ?? null;
    }
    get type(): string {
      return typeOf(this.uri);
    }
    delete(): void {
      files.delete(this.uri);
    }
    write(content: Uint8Array): void {
      files.set(this.uri, Buffer.from(content));
    }
    open() {
      const { uri } = this;
      return {
        offset: 0,
        readBytes(length: number) {
          return new Uint8Array(files.get(uri)!.subarray(this.offset, (this.offset += length)));
        },
        close() {},
      };
    }
  }
  return { File, FileMode: {}, Paths: { cache: 'file:///cache/' } };
}

function createImagePicker({ files }: Phone) {
  const takePhoto: typeof ImagePicker.launchCameraAsync = async () => {
    const uri = `file:///cache/photo-${files.size}.jpg`;
    files.set(uri, Buffer.from([0xff, 0xd8, 0xff, 0xe0]));
    return { canceled: false, assets: [{ uri, width: 640, height: 480, type: 'image' }] };
  };
  return {
    CameraType: {},
    requestCameraPermissionsAsync: async () => ({ granted: true }),
    requestMediaLibraryPermissionsAsync: async () => ({ granted: true }),
    launchCameraAsync: takePhoto,
  };
}

const LONG_AGO = 3_600_000;

function createLocation(phone: Phone, { watches }: Run) {
  const fix = (position: GeoPosition, age = 0) =>
    ({ coords: { ...position, accuracy: 5 }, timestamp: Date.now() - age }) as Location.LocationObject;
  const permission = {
    granted: true,
    ...(phone.os === 'ios' ? { ios: { accuracy: 'full' } } : { android: { accuracy: 'fine' } }),
  };
  return {
    Accuracy: {},
    getForegroundPermissionsAsync: async () => permission,
    requestForegroundPermissionsAsync: async () => permission,
    hasServicesEnabledAsync: async () => true,
    getCurrentPositionAsync: async () => fix(phone.position),
    getLastKnownPositionAsync: async () => null,
    /** iPhones begin with the position they knew last, and go on when they have moved. */
    async watchPositionAsync(_options: object, onPosition: (location: Location.LocationObject) => void) {
      const first = phone.os === 'ios' ? fix(phone.lastPosition, LONG_AGO) : fix(phone.position);
      const tell = () => onPosition(first);
      const timer = setTimeout(tell);
      watches.add(tell);
      return {
        remove() {
          clearTimeout(timer);
          watches.delete(tell);
        },
      };
    },
  };
}

function createNotifications(phone: Phone) {
  const { scheduled } = phone;
  return {
    AndroidImportance: {},
    IosAuthorizationStatus: {},
    SchedulableTriggerInputTypes: { DATE: 'date' },
    addNotificationResponseReceivedListener: () => ({ remove() {} }),
    cancelScheduledNotificationAsync: async (id: string) => void scheduled.delete(id),
    /** A tap that starts the app was reported before anybody listened. */
    clearLastNotificationResponse: () => void (phone.tapped = undefined),
    dismissAllNotificationsAsync: done,
    getLastNotificationResponse: () => phone.tapped && { notification: { request: phone.tapped } },
    getPresentedNotificationsAsync: async () => [],
    requestPermissionsAsync: async () => ({ granted: true }),
    scheduleNotificationAsync: async (notice: NotificationRequestInput) =>
      void scheduled.set(notice.identifier ?? '', notice),
    setBadgeCountAsync: done,
    setNotificationChannelAsync: done,
    setNotificationHandler() {},
  };
}

/** Google's library ends an Android app that was built without its key, as this one is. */
function createMaps({ os }: Phone) {
  const MapView = () => {
    if (os === 'android') throw new Error('API key not found.');
    return null;
  };
  return { __esModule: true, default: MapView, Marker: () => null, Polyline: () => null };
}
