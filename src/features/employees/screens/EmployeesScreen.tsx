import { type RouteProp, useRoute } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { Platform } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { Screen } from '@/components/drawer/Screen';
import { NetworkConnectedBarLoader } from '@/components/feedback/BarLoader';
import { ActionButton } from '@/components/screen/ActionButton';
import { ActionButtonContainer } from '@/components/screen/ActionButtonContainer';
import { TutorialVideoIds } from '@/domain/constants';
import type { Employee } from '@/domain/records/people';
import { JobsTabDrawerContent } from '@/features/jobs/views';
import { CompanyOnboardingChecklist } from '@/features/company-settings/views';
import { t } from '@/i18n';
import type { Routes } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { activeEmployeesWithOwner } from '@/store/selectors';
import { EditEmployeeModalManager } from '../editor/EditEmployeeModalManager';
import { navigateToContactsScreen } from '../invitations/navigateToContactsScreen';
import { EmployeeList } from '../list/EmployeeList';
import { listenEmployees } from '../listeners/employees';
import { useOpenHours } from './useOpenHours';

const VIDEOS = [TutorialVideoIds.LINKING_EMPLOYEES];
const invite = () => navigateToContactsScreen('employees');

/** The company's current members, with its owner. */
export function EmployeesScreen() {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const { params } = useRoute<RouteProp<Routes, 'employees'>>();
  const employees = useAppSelector(activeEmployeesWithOwner);
  const isLoading = useAppSelector((state) => state.employees.isLoading);
  const scrollY = useSharedValue(0);
  const openHours = useOpenHours();
  const [editedId, setEditedId] = useState<string>();
  const edit = useCallback(({ id }: Employee) => setEditedId(id), []);

  return (
    <Screen
      title={t('Screen_Title:employees')}
      disableDrawer={Boolean(params?.edit)}
      DrawerContent={({ closeDrawer }) => (
        <JobsTabDrawerContent
          route="employees"
          featuredVideos={VIDEOS}
          onRequestClose={closeDrawer}
          inviteEmployee={invite}
          viewDeletedEmployees={() => navigation.navigate('laid-off')}
        />
      )}
    >
      <EmployeeList
        employees={employees}
        onPress={openHours}
        onEdit={edit}
        scrollY={scrollY}
        onRefresh={() => dispatch(listenEmployees())}
      />
      <NetworkConnectedBarLoader loading={isLoading} />
      <ActionButtonContainer scrollY={scrollY}>
        <ActionButton
          title={Platform.OS === 'web' ? t('common:add_employee') : undefined}
          accessibilityLabel={t('common:add_employee')}
          onPress={invite}
        />
      </ActionButtonContainer>
      <CompanyOnboardingChecklist />
      <EditEmployeeModalManager
        userId={editedId}
        visible={editedId !== undefined}
        placement="employees screen"
        onRequestClose={() => setEditedId(undefined)}
      />
    </Screen>
  );
}
