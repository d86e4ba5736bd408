/// <reference types="vite/client" />
import type { ComponentType } from 'react';
import { ScrollView, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { isRTL } from '@/components/direction';
import { Text } from '@/components/Text';
import { AppTheme, colors, spacing, useAppFonts } from '@/components/theme';

const files = import.meta.glob<{ default: ComponentType }>('./sections/*.tsx', { eager: true });
const sections = Object.entries(files).map(([path, file]) => ({
  name: path.replace(/^.*\/|\.tsx$/g, ''),
  Content: file.default,
}));

// The toolkit's types lack what only its web version knows: a view's direction, by which margins mirror, and links.
const direction: object = { dir: isRTL ? 'rtl' : 'ltr' };
const link = (href: string): object => ({ href });

/** Every component in its states: a page for each file in sections/, `?rtl` for the other direction. */
export function Gallery({ section }: { section?: string }) {
  const ready = useAppFonts();
  const current = sections.find(({ name }) => name === section) ?? sections[0];
  if (!ready || !current) return null;
  return (
    <GestureHandlerRootView style={AppTheme.flex}>
      <SafeAreaProvider>
        <View {...direction} style={styles.page}>
          <View style={styles.links}>
            {sections.map(({ name }) => (
              <Text key={name} {...link(`?section=${name}${isRTL ? '&rtl' : ''}`)} style={AppTheme.altText}>
                {name}
              </Text>
            ))}
            <Text {...link(`?section=${current.name}${isRTL ? '' : '&rtl'}`)} style={AppTheme.textMeta}>
              {isRTL ? 'left to right' : 'right to left'}
            </Text>
          </View>
          <ScrollView style={AppTheme.flex} contentContainerStyle={styles.content}>
            <current.Content />
          </ScrollView>
        </View>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}

const styles = {
  page: { flex: 1, backgroundColor: colors.white },
  links: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing('lg'),
    padding: spacing('md'),
    borderBottomWidth: 1,
    borderBottomColor: colors.borderLight,
  },
  content: { padding: spacing('lg') },
} as const;
