import { type ReactElement, Suspense } from 'react';
import { ErrorBoundary } from '@/components/screen/ErrorBoundary';
import { LoadingPage } from './LoadingPage';

/** A screen that fails, or is still being fetched, leaves the others alone. */
export const layOutScreen = ({ children }: { children: ReactElement }) => (
  <ErrorBoundary>
    <Suspense fallback={<LoadingPage />}>{children}</Suspense>
  </ErrorBoundary>
);
