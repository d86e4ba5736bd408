import { type ComponentType, createContext, lazy, type ReactNode, Suspense, useMemo, useState } from 'react';
import { lazyLoadModule } from '@/domain/platform/modules';
import { currentAddress } from '@/services/files/currentAddress';
import { useLastValue } from '../hooks/hooks';
import type { ImageViewModel } from './picture';

export type { ImageViewModel } from './picture';

// Fetched with the first picture that is opened.
const ImageModal = lazy(() =>
  lazyLoadModule(() => import('./ImageModal').then((viewer) => ({ default: viewer.ImageModal }))),
);

interface ImageModalControl {
  /** Opens the viewer, or closes it without a picture. */
  setImage: (image?: ImageViewModel) => void;
}

/** The nearest viewer. Outside of any provider nothing opens. */
export const ImageModalContext = createContext<ImageModalControl>({ setImage: () => {} });

/** Opens the pictures of its children in a viewer over them. */
export function ImageModalProvider({ children }: { children: ReactNode }) {
  const [image, setImage] = useState<ImageViewModel>();
  // Stays in sight while the viewer fades out.
  const last = useLastValue(image);
  const control = useMemo<ImageModalControl>(
    () => ({ setImage: (next) => setImage(next && { ...next, url: currentAddress(next.url) }) }),
    [],
  );
  return (
    <ImageModalContext value={control}>
      {children}
      {last && (
        <Suspense>
          <ImageModal visible={image !== undefined} imageViewModel={last} onRequestClose={() => setImage(undefined)} />
        </Suspense>
      )}
    </ImageModalContext>
  );
}

/** Gives a component a viewer of its own. */
export function withImageModal<Props extends object>(Component: ComponentType<Props>) {
  return function WithImageModal(props: Props) {
    return (
      <ImageModalProvider>
        <Component {...props} />
      </ImageModalProvider>
    );
  };
}
