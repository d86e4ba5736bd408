/*
 * Lists the entries of the clock-in cache and lets a developer clear them. The cache is read once,
 * on mount, into the screen's own state, and the rows are drawn from that copy.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { CardPage } from '@/components/screen/CardPage';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { type ClockInEntries, getClockInCache } from '@/features/workdays';
import { notify } from '@/services/reporting/notify';

/** What the device keeps of running and unsent work days, as it was when the screen opened. */
export function ClockInCacheScreen() {
  // Starts as an empty object, so the text for an empty cache also stands while the read is under
  // way.
  const [cache, setCache] = useState<ClockInEntries>({});
  // The void keeps the promise from being returned to React, which takes an effect's result for a
  // cleanup function. A failed read goes to notify and leaves the list empty.
  useEffect(() => void getClockInCache().getCacheAsync().then(setCache, notify), []);
  const entries = Object.entries(cache);

  const clear = () => {
    getClockInCache().clearCache();
    // The effect does not run again, so the copy on the screen has to be emptied as well.
    setCache({});
  };

  return (
    <CardPage>
      <View style={[AppTheme.section, AppTheme.row, AppTheme.borderLightBottom]}>
        <ButtonSmall label="Clear cache" onPress={clear} />
      </View>
      {entries.length === 0 && <Text style={[AppTheme.titleMedium, styles.empty]}>Cache is empty</Text>}
      {entries.map(([key, { id, employeeID, offline, deleted }]) => (
        <View key={key} style={[AppTheme.section, AppTheme.borderLightBottom]}>
          <Text style={AppTheme.title}>{id}</Text>
          <Text style={AppTheme.textMeta}>Key: {key}</Text>
          <Text style={AppTheme.textMeta}>Employee: {employeeID}</Text>
          <Text style={AppTheme.textMeta}>Offline: {offline ? 'True' : 'False'}</Text>
          <Text style={AppTheme.textMeta}>Deleted: {deleted ? 'True' : 'False'}</Text>
        </View>
      ))}
    </CardPage>
  );
}

const styles = StyleSheet.create({ empty: { padding: spacing('xxl'), textAlign: 'center' } });
