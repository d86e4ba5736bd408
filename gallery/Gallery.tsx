/// <reference types="vite/client" />
import type { ComponentType } from 'react';
import { ScrollView, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { isRTL } from '@/components/theme/direction';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing, useAppFonts } from '@/components/theme';

const files = import.meta.glob<{ default: ComponentType }>('./sections/*.tsx');
const nameOf = (path: string) => path.replace(/^.*\/|\.tsx$/g, '');
const names = Object.keys(files).map(nameOf);

// The toolkit's types lack what only its web version knows: a view's direction, by which margins mirror, and links.
const direction: object = { dir: isRTL ? 'rtl' : 'ltr' };
const link = (href: string): object => ({ href });

interface GalleryProps {
  section: string;
  Content: ComponentType;
}

/** Only the section asked for is loaded, so that one in the making does not break the others. */
export async function loadSection(name: string | null): Promise<GalleryProps> {
  const [path, load] = Object.entries(files).find(([file]) => nameOf(file) === name) ?? Object.entries(files)[0] ?? [];
  if (!path || !load) throw new Error('The gallery has no sections');
  return { section: nameOf(path), Content: (await load()).default };
}

/** Every component in its states: a page for each file in sections/, `?rtl` for the other direction. */
export function Gallery({ section, Content }: GalleryProps) {
  const ready = useAppFonts();
  if (!ready) return null;
  return (
    <GestureHandlerRootView style={AppTheme.flex}>
      <SafeAreaProvider>
        <View {...direction} style={styles.page}>
          <View style={styles.links}>
            {names.map((name) => (
              <Text key={name} {...link(`?section=${name}${isRTL ? '&rtl' : ''}`)} style={AppTheme.altText}>
                {name}
              </Text>
            ))}
            <Text {...link(`?section=${section}${isRTL ? '' : '&rtl'}`)} style={AppTheme.textMeta}>
              {isRTL ? 'left to right' : 'right to left'}
            </Text>
          </View>
          <ScrollView style={AppTheme.flex} contentContainerStyle={styles.content}>
            <Content />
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
