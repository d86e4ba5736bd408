/*
 * Shows a passcode field and sends what is typed to verifyDev, by the button or the keyboard's go
 * key. A positive answer is dispatched as DEV_VERIFIED, and the lock does nothing else to open the
 * app. A wrong code and a failed request end alike: the button is freed and no message is shown.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { AppLogoText } from '@/components/icons/brand';
import { TextInput } from '@/components/inputs/TextInput';
import { AppGradient } from '@/components/surfaces/AppGradient';
import { AppTheme, spacing } from '@/components/theme';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch } from '@/store/hooks';
import { verifyDev } from '../operations/verifyDev';

/** In one run of the app. */
const MOST_TRIES = 4;

/** Asks for the passcode of a test build. It tells nothing of a wrong one. */
export function DevScreenLock() {
  const dispatch = useAppDispatch();
  const [code, setCode] = useState('');
  const [loading, setLoading] = useState(false);
  // A ref, because the count is never drawn and must be up to date without waiting for a render.
  const tries = useRef(0);

  const verify = async () => {
    // With four tries made, tries.current is 4 and a fifth press ends here without a request. An
    // empty code ends here too, before it is counted.
    if (!code || loading || tries.current >= MOST_TRIES) return;
    tries.current++;
    setLoading(true);
    // A rejection becomes undefined, so loading is still reset below.
    const answer = await verifyDev(code).catch(() => undefined);
    setLoading(false);
    if (answer?.verified === true) dispatch({ type: ActionTypes.DEV_VERIFIED });
  };

  return (
    <AppGradient style={AppTheme.alignCenter}>
      <View role="main" style={styles.form}>
        <AppLogoText height={44} style={styles.logo} />
        <TextInput
          secureTextEntry
          autoCapitalize="none"
          autoComplete="off"
          returnKeyType="go"
          placeholder="Enter passcode"
          accessibilityLabel="Enter passcode"
          value={code}
          onChangeText={setCode}
          onSubmitEditing={() => void verify()}
          style={AppTheme.input}
        />
        <AppButton highlighted title="Verify" loading={loading} onPress={() => void verify()} />
      </View>
    </AppGradient>
  );
}

const styles = StyleSheet.create({
  // Above the middle, clear of the keyboard.
  form: { width: '100%', maxWidth: 400, padding: spacing('lg'), marginBottom: 4 * spacing('xxl'), gap: spacing('lg') },
  logo: { alignSelf: 'center', marginBottom: spacing('xl') },
});
