import { type RouteProp, useRoute } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { DrawerContent } from '@/components/drawer/DrawerContent';
import { DrawerItem } from '@/components/drawer/DrawerItem';
import { SvgIds } from '@/components/icons/Icon';
import { ListFilters } from '@/domain/company/companySwitches';
import { DateKeys, LinkMessageTypes, TutorialVideoIds } from '@/domain/constants';
import { CapterraReviewModal } from '@/features/onboarding/views';
import { PayDayManager } from '@/features/payroll/views';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors';
import { StopClock } from '../planner/StopClock';
import { CrewPlanner } from './planner/CrewPlanner';
import { LinkedNotes } from './planner/LinkedNotes';
import { usePlanner } from './planner/usePlanner';
import { usePlannerLink } from './planner/usePlannerLink';
import { SAVED, useSaves } from './planner/useSaves';

/** The admins' planner: the day of the whole company. */
export function TimeSheetScreen() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const { params } = useRoute<RouteProp<Routes, 'planner'>>();
  const ownId = useAppSelector((state) => getActiveUser(state).id);
  const planner = usePlanner(DateKeys.daily, params);
  useSaves(SAVED, ({ queryDate }) => planner.goToDay(queryDate));

  const [focusedWorkDay, setFocusedWorkDay] = useState(params?.workDay);
  const endFocus = useCallback(
    (id: string) => setFocusedWorkDay((focused) => (focused === id ? undefined : focused)),
    [],
  );
  const [linkedNotes, setLinkedNotes] = useState<{ workDayId: string }>();
  usePlannerLink(params, {
    [LinkMessageTypes.workDaySubmit]({ workDay }) {
      planner.showList(ListFilters.timesheet);
      setFocusedWorkDay(workDay);
    },
    [LinkMessageTypes.noteAdded]({ workDay }) {
      planner.showList(ListFilters.timesheet);
      if (workDay) setLinkedNotes({ workDayId: workDay });
    },
    [LinkMessageTypes.scheduleTaskComplete]({ schedule }) {
      if (schedule && planner.features.scheduling) planner.editSchedule(schedule);
    },
    [LinkMessageTypes.payDay]: () => navigation.navigate('manage-pay-period'),
  });

  const addSchedule = () => {
    planner.resetScroll();
    dispatch({ type: 'PLANNER_CREATE_SCHEDULE' });
    planner.editSchedule();
  };
  return (
    <CrewPlanner
      planner={planner}
      focusedWorkDay={focusedWorkDay}
      onFocusWorkDay={endFocus}
      noHoursText={t('timeSheet:no_hours_logged')}
      noSchedulesText={t('timeSheet:no_schedule_on_day')}
      renderDrawer={(drawer) => <DrawerContentDaily {...drawer} />}
      buttons={
        <StopClock
          userId={ownId ?? ''}
          currentDate={planner.currentDate}
          selectedListFilter={planner.filter}
          scrollY={planner.scrollY}
          goToActiveTimer={planner.goToActiveTimer}
          onStop={planner.onEdit}
          onAddWorkDay={planner.onAddWorkDay}
          onAddSchedule={addSchedule}
          selectEmployeeForWorkDay
          showStopClockOption
        />
      }
    >
      <LinkedNotes request={linkedNotes} />
      <CapterraReviewModal />
      <PayDayManager />
    </CrewPlanner>
  );
}

const FEATURED_VIDEOS = [TutorialVideoIds.HANDLING_PAY_DAY, TutorialVideoIds.EXPORTING_TIMESHEETS];

const DrawerContentDaily = ({ onRequestClose, selectRole }: { onRequestClose: () => void; selectRole: () => void }) => (
  <DrawerContent onRequestClose={onRequestClose} featuredVideos={FEATURED_VIDEOS} route="planner">
    <DrawerItem
      icon={SvgIds.role}
      text={t('drawer:sort_by_role')}
      onPress={() => {
        selectRole();
        onRequestClose();
      }}
    />
  </DrawerContent>
);
