export { CompanyOnboardingContext } from './checklist/CompanyOnboardingContext';
export { useVideo, VideoContext } from './player/VideoProvider';
export { OverlayManagerView } from './tips/OverlayManagerView';
export { EmptyListTutorial, HowItWorksButton } from './tutorials/EmptyListTutorial';
export { TutorialVideosModal } from './tutorials/TutorialVideosModal';
