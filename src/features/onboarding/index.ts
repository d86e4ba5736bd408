export { AppEvents, emitEvent, toggleTutorialDisabled } from './appEvents';
export { completeTip, disableTips, setActiveTip } from './tipActions';
export { hasTutorialVideos, walkthroughUrl } from './walkthroughs';
export {
  caclulateChecklistProgress,
  type Checklist,
  type ChecklistStep,
  checklistSteps,
  isStepComplete,
} from './checklistSteps';
export { startCompanyOnboardingCheckList } from './operations/checklist';
export { offersDownload, ownStorePage } from './stores';
