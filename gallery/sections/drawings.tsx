import { AppLogoIllustration } from '@/assets/illustrations/AppLogoIllustration';
import { EmptyChatsIllustration } from '@/assets/illustrations/EmptyChatsIllustration';
import { EmptyJobsIllustration } from '@/assets/illustrations/EmptyJobsIllustration';
import { Row, State } from '../Row';

export default function Drawings() {
  return (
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
  );
}
