export { AppEvents, emitEvent } from './appEvents';
export { hasTutorialVideos, walkthroughUrl } from './walkthroughs';
export {
  caclulateChecklistProgress,
  type Checklist,
  type ChecklistStep,
  checklistSteps,
  isStepComplete,
} from './checklistSteps';
export { startCompanyOnboardingCheckList } from './operations/checklist';
export { offersDownload } from './stores';
