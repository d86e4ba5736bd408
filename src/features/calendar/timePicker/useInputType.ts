import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useState } from 'react';
import { type InputType, inputTypes, reverseInputTypes } from './clockMaths';

const STORAGE_KEY = 'SAVED_INPUT_TYPE';

/** Clock or keyboard, as last chosen on this device. The picker works the same when the storage does not. */
export function useInputType(): [InputType, () => void] {
  const [inputType, setInputType] = useState<InputType>(inputTypes.picker);
  useEffect(() => {
    AsyncStorage.getItem(STORAGE_KEY).then(
      (saved) => saved === inputTypes.keyboard && setInputType(saved),
      () => {},
    );
  }, []);

  const toggle = () => {
    const next = reverseInputTypes[inputType];
    setInputType(next);
    AsyncStorage.setItem(STORAGE_KEY, next).catch(() => {});
  };
  return [inputType, toggle];
}
