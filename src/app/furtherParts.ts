// Everything that the home page stands without. It comes in one piece right behind it, so that it is there, with a network
// or without, before anybody asks for it.
import '../i18n/furtherTexts';
import { registerAutosaveHooks } from './autosaveHooks';
import { followBackButton } from './backButton';
import { registerOfflineWorker } from './offlineWorker';
import { recoverUnstored } from './recover';

export { AnalysisPage } from '../analysis/AnalysisPage';
export { HelpPanel } from '../help/HelpPanel';
export { OnboardingModal } from '../help/OnboardingModal';
export { PrivacyPage } from '../legal/PrivacyPage';
export { TermsPage } from '../legal/TermsPage';
export { SessionDetailPage } from '../sessions/SessionPage';
export { IconPreviewPage } from './IconPreviewPage';
export { SessionNotesPanel } from './SessionNotesPanel';

registerAutosaveHooks();
recoverUnstored();
followBackButton();
registerOfflineWorker();
