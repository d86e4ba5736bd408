import { Image } from 'react-native';

export const MapPicture = ({ uri, width, height }: { uri: string; width: number; height: number }) => (
  <Image source={{ uri }} style={{ width, height }} />
);
