/*
 * Shows toasts, alerts, modals and the help text, all within one set of providers. Two toasts are
 * drawn directly and stay in view; the others appear on a press. The modals are opened in two
 * ways, by a visible flag kept in the parent or by calls on a ref, and the samples keep their own
 * state, so they do not affect one another.
 */
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useAlert } from '@/components/dialogs/alert';
import { AlertProvider } from '@/components/dialogs/AlertProvider';
import { AppButton } from '@/components/buttons/AppButton';
import { AppCenterModal } from '@/components/dialogs/AppCenterModal';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { CenterModalProvider } from '@/components/dialogs/CenterModalContext';
import { ConfirmCancelButtons } from '@/components/dialogs/dialogButtons';
import { HelpModal, type HelpModalHandle, HelpWrapper } from '@/components/dialogs/HelpModal';
import { useModalState } from '@/components/hooks/hooks';
import { ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { PortalHost } from '@/components/hosts/Portal';
import { ReanimatedCenterModal } from '@/components/dialogs/ReanimatedCenterModal';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { Toast, useToast } from '@/components/feedback/toast';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { Row, State } from '../Row';

/**
 * The providers enclose all the rows, since hooks such as useAlert are called in the components
 * below and not here. The two fixed toasts each get a box of their own in place of a screen, so
 * that top and bottom can be seen together.
 */
export default function Dialogs() {
  return (
    <CenterModalProvider>
      <AlertProvider>
        <PortalHost>
          <Row title="Toast">
            <State name="top" width={358}>
              <View style={styles.screen}>
                <Toast visible text="Failed to load. Please refresh." />
              </View>
            </State>
            <State name="bottom, long" width={358}>
              <View style={styles.screen}>
                <Toast
                  visible
                  position="bottom"
                  text="Die Arbeitszeitnachweise konnten nicht geladen werden. Bitte aktualisieren."
                />
              </View>
            </State>
          </Row>
          <Row title="Alerts">
            <Alerts />
          </Row>
          <Row title="Centre modals">
            <CentreModal />
            <LightModal />
          </Row>
          <Row title="HelpWrapper">
            <Help />
          </Row>
        </PortalHost>
      </AlertProvider>
    </CenterModalProvider>
  );
}

/**
 * The third argument of alert is optional: the first button passes two choices, the second none.
 * Neither choice has a handler, so choosing Delete deletes nothing.
 */
function Alerts() {
  const alert = useAlert();
  return (
    <>
      <ButtonSmall
        label="Confirm"
        onPress={() =>
          alert('Confirm Delete', 'Are you sure you want to delete? This cannot be undone.', [
            { text: 'Cancel' },
            { text: 'Delete', style: 'destructive' },
          ])
        }
      />
      <ButtonSmall label="Message" onPress={() => alert('Something went wrong', 'Please try again.')} />
    </>
  );
}

/**
 * Opens one modal from inside another. Calling toggle(true) while rendering changes nothing yet:
 * it returns the handler for the press. Wrapped as () => toggle(true), a press would only create
 * that handler and never run it.
 */
function CentreModal() {
  const [visible, toggle] = useModalState();
  // Apart from the first flag, so that cancelling or confirming in the second modal closes that
  // one and leaves the first open beneath it.
  const [second, toggleSecond] = useModalState();
  // Called outside the modal, for the button on the page; InnerToast makes the same call from
  // inside.
  const toast = useToast();
  return (
    <>
      <ButtonSmall label="AppCenterModal" onPress={toggle(true)} />
      <AppCenterModal
        visible={visible}
        onRequestClose={toggle(false)}
        tapToDismiss
        headerComponent={() => <ModalTitleHeader title="Overtime" onRequestClose={toggle(false)} />}
      >
        <View style={styles.body}>
          {Array.from({ length: 24 }, (_, index) => (
            <View key={index} style={[AppTheme.rowBetween, AppTheme.borderLightBottom, styles.line]}>
              <Text style={AppTheme.textMeta}>Duration:</Text>
              <Text style={AppTheme.subtitle}>{`${index + 1}h 15m`}</Text>
            </View>
          ))}
          <InnerToast />
          <AppButton title="Second modal" onPress={toggleSecond(true)} />
          <AppCenterModal visible={second} onRequestClose={toggleSecond(false)}>
            <View style={styles.body}>
              <Text style={AppTheme.titleLarge}>Start time</Text>
              <ConfirmCancelButtons onCancel={toggleSecond(false)} onConfirm={toggleSecond(false)} />
            </View>
          </AppCenterModal>
        </View>
      </AppCenterModal>
      <ButtonSmall lightStyle label="Toast over the page" onPress={() => toast.show('Job saved')} />
    </>
  );
}

/**
 * A component of its own because a hook sees the providers above the component that calls it. From
 * here that includes whatever AppCenterModal puts around its children; from the body of
 * CentreModal it does not.
 */
function InnerToast() {
  const toast = useToast();
  return <AppButton title="Toast" onPress={() => toast.show('Job saved')} style={{ marginVertical: spacing('sm') }} />;
}

function LightModal() {
  // This modal has no visible prop here: opening and closing go through the handle, which is null
  // until the modal has mounted.
  const modal = useRef<ModalHandle>(null);
  // Counts the calls of onDismiss and shows them in the button's label, so a dismissal reported
  // twice would take it from (0) to (2). The updater form matters for that: two calls in one
  // batch, each adding to the rendered value, would count as one.
  const [dismissed, setDismissed] = useState(0);
  return (
    <>
      <ButtonSmall label={`ReanimatedCenterModal (${dismissed})`} onPress={() => modal.current?.open()} />
      <ReanimatedCenterModal ref={modal} onDismiss={() => setDismissed((count) => count + 1)}>
        <View style={styles.body}>
          <Text style={AppTheme.titleLarge}>Add task</Text>
          <ConfirmCancelButtons onCancel={() => modal.current?.close()} onConfirm={() => modal.current?.close()} />
        </View>
      </ReanimatedCenterModal>
    </>
  );
}

function Help() {
  // Joins two siblings: HelpModal fills the ref when it mounts, and HelpWrapper gets the ref
  // itself. Passing help.current instead would hand over null on the first render.
  const help = useRef<HelpModalHandle>(null);
  return (
    <State name="" width={358}>
      <HelpWrapper
        helpModalRef={help}
        title="Carry over"
        message="Hours that are left at the end of the year are added to the next one."
      >
        <Text style={AppTheme.textMedium}>Carry over hours</Text>
      </HelpWrapper>
      <HelpModal ref={help} />
    </State>
  );
}

/**
 * The constant assertion keeps values such as 'hidden' literal; widened to string they would not
 * fit the style types. The clipping on screen keeps a toast within its box of 110.
 */
const styles = {
  screen: { height: 110, backgroundColor: colors.header, borderRadius: 12, overflow: 'hidden' },
  body: { padding: spacing('lg') },
  line: { paddingVertical: spacing('sm') },
} as const;
