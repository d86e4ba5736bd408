import { useElapsed } from '@/components/hooks/clock';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';

/** The wall clock. */
export function CurrentTime() {
  const now = localizedMoment(useElapsed(0));
  return (
    <Text style={AppTheme.subtitleExtraLarge}>
      {now.format('h:mm')}
      <Text style={AppTheme.textMeta}>{now.format(' a')}</Text>
    </Text>
  );
}
