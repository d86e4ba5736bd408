import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { WelcomeIllustration } from '@/components/icons/illustrations/onboarding';
import { AppButton } from '@/components/buttons/AppButton';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { t } from '@/i18n';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { welcomeLines } from './welcome/welcomeLines';

const LEAVE_DELAY = 400;
const COLUMN_WIDTH = 370;

/** Greets the owner of a new company, before the dashboard. */
export function WelcomeScreen() {
  const dispatch = useAppDispatch();
  const { top, bottom } = useSafeAreaInsets();
  const { webLayout } = useDimensions();
  const { displayName, name } = useAppSelector(getCompany);
  const interests = useAppSelector((state) => state.company.interests);
  const [isLeaving, setLeaving] = useState(false);
  useEffect(() => {
    if (!isLeaving) return undefined;
    const timer = setTimeout(() => dispatch({ type: ActionTypes.WELCOME_OWNER, welcomeOwner: false }), LEAVE_DELAY);
    return () => clearTimeout(timer);
  }, [isLeaving, dispatch]);

  return (
    <View style={[AppTheme.container, styles.page, { paddingTop: top, paddingBottom: bottom }]}>
      <ScrollView style={webLayout && styles.wide} contentContainerStyle={styles.content}>
        <WelcomeIllustration />
        <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.centerText, styles.apart]}>
          {[t('common:welcome'), displayName].filter(Boolean).join(' ')}
        </Text>
        <Text style={[AppTheme.textMediumMeta, AppTheme.centerText]}>
          {"Your account is set up and you're ready to go!"}
        </Text>
        <Text style={[AppTheme.titleMedium, AppTheme.centerText, styles.apart]}>{`Power up ${name} operations:`}</Text>
        <View role="list" style={styles.lines}>
          {welcomeLines(interests).map((line) => (
            <View key={line} role="listitem" style={[AppTheme.row, styles.line]}>
              <AnimatedCheck size={30} />
              <Text style={[AppTheme.textMedium, styles.lineText]}>{line}</Text>
            </View>
          ))}
        </View>
      </ScrollView>
      <View style={styles.footer}>
        <AppButton
          highlighted
          title={`${t('common:lets_go')}!`}
          loading={isLeaving}
          onPress={() => setLeaving(true)}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { justifyContent: 'center' },
  // In a wide window the button stays with the text, not at the far edge.
  wide: { flexGrow: 0 },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: spacing('sm'), padding: spacing('xl') },
  apart: { marginTop: spacing('xl') },
  lines: { maxWidth: COLUMN_WIDTH, flexShrink: 0, gap: spacing('md'), marginTop: spacing('sm') },
  line: { gap: spacing('md') },
  lineText: { flexShrink: 1 },
  footer: { alignItems: 'center', padding: spacing('lg') },
  button: { maxWidth: COLUMN_WIDTH },
});
