export { AppEvents, emitEvent, toggleTutorialDisabled } from './appEvents';
export { completeTip, disableTips, setActiveTip } from './tipActions';
export { hasTutorialVideos, walkthroughUrl } from './walkthroughs';
