import { ImageModalProvider } from '@/components/media/ImageModalProvider';
import { MediaItem } from '@/components/media/MediaItem';
import { Upload } from '@/components/media/Upload';
import { SvgIds } from '@/components/icons/Icon';
import { t } from '@/i18n';
import { useState } from 'react';
import { Provider } from 'react-redux';
import type { PickedMedia } from '@/components/media/mediaOptions';
import { createStore } from '@/store/createStore';
import { drawing } from '../drawing';
import { Row, State } from '../Row';

const store = createStore();
const plan = drawing(1200, 800, '#b59a78');
const { uri } = drawing(600, 900, '#8a8174');

export default function Media() {
  const [picked, setPicked] = useState<PickedMedia[]>([]);
  return (
    <Provider store={store}>
      <ImageModalProvider>
        <Row title="MediaItem">
          <State name="rest">
            <MediaItem media={plan} />
          </State>
          <State name="without a size">
            <MediaItem media={{ uri }} />
          </State>
          <State name="loading">
            <MediaItem media={plan} loading />
          </State>
          <State name="error">
            <MediaItem media={plan} loading error />
          </State>
          <State name="no picture">
            <MediaItem />
          </State>
        </Row>
        <Row title="Upload">
          <Upload t={t} onImagePicked={setPicked} />
          <Upload t={t} onImagePicked={setPicked} hideText disableVideo icon={SvgIds.camera} />
          {picked.map((media) => (
            <MediaItem key={media.uri} media={media} />
          ))}
        </Row>
      </ImageModalProvider>
    </Provider>
  );
}
