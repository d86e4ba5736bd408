import { View } from 'react-native';
import { AppLogoIllustration } from '@/components/icons/illustrations/AppLogoIllustration';
import {
  industryIllustrations,
  interestIllustrations,
  roleIllustrations,
} from '@/components/icons/illustrations/companyProfile';
import { EmptyChatsIllustration } from '@/components/icons/illustrations/EmptyChatsIllustration';
import { EmptyJobsIllustration } from '@/components/icons/illustrations/EmptyJobsIllustration';
import { ErrorIllustration } from '@/components/icons/illustrations/ErrorIllustration';
import * as listPreviews from '@/components/icons/illustrations/listPreviews';
import {
  ChecklistIllustration,
  GiftCardIllustration,
  QuarterHourIllustration,
  WelcomeIllustration,
} from '@/components/icons/illustrations/onboarding';
import {
  PasswordChangedIllustration,
  VerificationFailedIllustration,
  VerificationSuccessIllustration,
  VerifyEmailIllustration,
} from '@/components/icons/illustrations/verification';
import { colors } from '@/components/theme';
import { Row, State } from '../Row';

export default function Drawings() {
  return (
    <>
      <Row title="Illustrations">
        <State name="app-logo">
          <AppLogoIllustration />
        </State>
        <State name="empty-chats">
          <EmptyChatsIllustration />
        </State>
        <State name="empty-jobs">
          <EmptyJobsIllustration />
        </State>
      </Row>
      <Row title="Verification">
        <VerifyEmailIllustration />
        <VerificationSuccessIllustration />
        <VerificationFailedIllustration />
        <PasswordChangedIllustration />
      </Row>
      <Row title="Company profile">
        {Object.entries({ ...roleIllustrations, ...interestIllustrations, ...industryIllustrations }).map(
          ([id, Illustration]) => (
            <State key={id} name={id}>
              <Illustration />
            </State>
          ),
        )}
        {Object.entries(roleIllustrations).map(([id, Illustration]) => (
          <Illustration key={id} width={40} height={40} />
        ))}
      </Row>
      <Row title="Onboarding">
        <WelcomeIllustration />
        <ChecklistIllustration width={180} height={180} />
        <QuarterHourIllustration />
        <View style={{ alignSelf: 'flex-start', backgroundColor: colors.secondary }}>
          <GiftCardIllustration />
        </View>
        <ErrorIllustration />
      </Row>
      <Row title="List previews" background={colors.bg}>
        {Object.entries(listPreviews).map(([id, Illustration]) => (
          <Illustration key={id} />
        ))}
      </Row>
    </>
  );
}
