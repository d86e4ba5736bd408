import { type NavigationProp, type RouteProp, useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { WorkDayTasksListPreview } from '@/components/icons/illustrations/listPreviews';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { Screen } from '@/components/drawer/Screen';
import { SvgIds } from '@/components/icons/Icon';
import { ActionButton } from '@/components/screen/ActionButton';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme, colors, spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { walkthroughUrl } from '@/features/onboarding';
import { EmptyListTutorial } from '@/features/onboarding/views';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { selectTaskGroups, selectWorkDayTasks } from '@/store/selectors';
import { WorkDayTasksAnaltyicsControl } from '../analytics/WorkDayTasksAnaltyicsControl';
import type { EditorHandle } from '../editors/useEditorRef';
import { ManageTaskGroupModal } from '../editors/ManageTaskGroupModal';
import { ManageWorkDayTaskModal } from '../editors/ManageWorkDayTaskModal';
import { listenToWorkDayTasks } from '../listeners/tasks';
import { TaskGroupsList } from '../lists/TaskGroupsList';
import { WorkDayTasksList } from '../lists/WorkDayTasksList';

const VIEWS = [
  { name: 'tasks', title: 'common:tasks' },
  { name: 'groups', title: 'common:task_groups' },
  { name: 'analytics', title: 'admin:analytics' },
] as const;

/** The company's tasks, their groups and their analytics. The wide layout shows tasks and analytics side by side. */
export function WorkDayTasksScreen() {
  const dispatch = useAppDispatch();
  const navigation = useNavigation<NavigationProp<Routes, 'work-day-tasks'>>();
  const { params } = useRoute<RouteProp<Routes, 'work-day-tasks'>>();
  const view = VIEWS.find(({ name }) => name === params?.view)?.name ?? 'tasks';
  const isFocused = useIsFocused();
  const { webLayout } = useDimensions();
  const { bottom } = useSafeAreaInsets();
  const scrollY = useSharedValue(0);

  const tasks = useAppSelector(selectWorkDayTasks);
  const tasksLoaded = useAppSelector((state) => state.workDayTasks.loaded);
  const groups = useAppSelector(selectTaskGroups);
  const groupsLoaded = useAppSelector((state) => state.taskGroups.loaded);
  const taskEditor = useRef<EditorHandle<WorkDayTask>>(null);
  const groupEditor = useRef<EditorHandle<TaskGroup>>(null);
  const editTask = useCallback((task: WorkDayTask) => taskEditor.current?.open(task), []);
  const editGroup = useCallback((group: TaskGroup) => groupEditor.current?.open(group), []);
  const add = () => (view === 'groups' ? groupEditor : taskEditor).current?.open();
  const addTitle = t(view === 'groups' ? 'common:add_group' : 'common:add_task');
  const show = (name: string) => {
    // The next list begins at its top, with the floating button in sight.
    scrollY.set(0);
    navigation.setParams({ view: name });
  };

  const clearsButton = !webLayout && { paddingBottom: ACTION_BUTTON_CONTAINER_SPACE + bottom };
  const list =
    view === 'groups' ? (
      <TaskGroupsList
        t={t}
        taskGroups={groups}
        loaded={groupsLoaded}
        onPress={editGroup}
        contentContainerStyle={clearsButton}
      />
    ) : (
      <WorkDayTasksList
        t={t}
        workDayTasks={tasks}
        loaded={tasksLoaded}
        onWorkDayTaskPress={editTask}
        ListEmptyComponent={NoTasks}
        scrollY={scrollY}
        // There the page scrolls, and each drag down would be a pull.
        onRefresh={webLayout ? undefined : () => dispatch(listenToWorkDayTasks())}
        contentContainerStyle={[AppTheme.section, clearsButton]}
      />
    );
  // A tab stays mounted; the analytics are read afresh at each visit.
  const analytics = isFocused && <WorkDayTasksAnaltyicsControl t={t} showTotals style={AppTheme.section} />;

  return (
    <Screen title={t('common:work_day_tasks')} style={webLayout ? AppTheme.screenContainer : AppTheme.container}>
      <View style={[AppTheme.shadowBelow, styles.views, webLayout && styles.wideViews]}>
        {VIEWS.filter(({ name }) => !webLayout || name !== 'analytics').map(({ name, title }) => (
          <ButtonSmall
            key={name}
            label={t(title)}
            lightStyle={name !== view}
            aria-pressed={name === view}
            onPress={() => show(name)}
          />
        ))}
      </View>
      {webLayout ? (
        <ScrollView contentContainerStyle={styles.page}>
          {view !== 'analytics' && (
            <View style={[AppTheme.card, styles.listCard, view === 'tasks' ? styles.beside : AppTheme.flex]}>
              <ButtonSmall bigPadding svgId={SvgIds.plus} label={addTitle} onPress={add} style={styles.add} />
              {list}
            </View>
          )}
          {view !== 'groups' && <View style={[AppTheme.card, AppTheme.flex]}>{analytics}</View>}
        </ScrollView>
      ) : view === 'analytics' ? (
        <ScrollView contentContainerStyle={{ paddingBottom: bottom }}>{analytics}</ScrollView>
      ) : (
        <>
          {list}
          <ActionButtonContainer scrollY={scrollY}>
            <ActionButton
              accessibilityLabel={addTitle}
              helpText={
                view === 'tasks' && tasksLoaded && tasks.length === 0
                  ? t('work_day_tasks:add_button_help_text')
                  : undefined
              }
              onPress={add}
            />
          </ActionButtonContainer>
        </>
      )}
      <ManageWorkDayTaskModal ref={taskEditor} t={t} />
      <ManageTaskGroupModal ref={groupEditor} t={t} />
    </Screen>
  );
}

const NoTasks = () => (
  <EmptyListTutorial
    title={t('common:work_day_tasks')}
    message={t('work_day_tasks:empty_list')}
    image={WorkDayTasksListPreview}
    heightRatio={0.543}
    video={walkthroughUrl('creating-tasks.mp4')}
  />
);

const styles = StyleSheet.create({
  views: {
    zIndex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing('sm'),
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('md'),
    backgroundColor: colors.white,
  },
  wideViews: { paddingHorizontal: spacing('xl') },
  page: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing('xl'), padding: spacing('xl') },
  listCard: { overflow: 'hidden' },
  beside: { width: 320, maxWidth: '40%' },
  add: { alignSelf: 'flex-start', marginTop: spacing('lg'), marginHorizontal: spacing('lg') },
});
