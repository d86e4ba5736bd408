import { addEventListener } from '@react-native-community/netinfo';
import { useEffect } from 'react';
import { Platform } from 'react-native';
import { settings } from '@/settings';
import { useAppDispatch } from '@/store/hooks';
import { createNetworkReports } from './networkReports';

/** A phone asks for the whole internet, which the server of a company's own network does not need. */
const needsInternet = Platform.OS === 'web' || Boolean(settings.FIREBASE);

/** Keeps the state's connection up to date. Draws nothing. */
export const NetworkManager = () => {
  const dispatch = useAppDispatch();
  useEffect(() => addEventListener(createNetworkReports(dispatch, needsInternet)), [dispatch]);
  return null;
};
