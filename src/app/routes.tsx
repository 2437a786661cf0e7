import { Navigate, Route, Routes } from 'react-router';
import { SessionsHomePage } from '../sessions/HomePage';
import { FetchedPart } from '../ui/FetchedPart';
import { AppShell } from './AppShell';
import { loadFurtherParts } from './useFurtherParts';

const loadSessionPage = async () => (await loadFurtherParts()).SessionDetailPage;
const loadAnalysisPage = async () => (await loadFurtherParts()).AnalysisPage;
const loadPrivacyPage = async () => (await loadFurtherParts()).PrivacyPage;
const loadTermsPage = async () => (await loadFurtherParts()).TermsPage;
const loadIconPreviewPage = async () => (await loadFurtherParts()).IconPreviewPage;

/** These have modules of their own. Their texts come with the further parts. */
async function withTexts<T>(page: Promise<T>): Promise<T> {
  await loadFurtherParts();
  return page;
}
const loadTimesPage = async () => (await withTexts(import('../stopwatch/TimesPage'))).TimesPage;
const loadCalculatorPage = async () => (await withTexts(import('../calculator/CalculatorPage'))).CalculatorPage;
const loadCoachingPage = async () => (await withTexts(import('../coaching/CoachingPage'))).CoachingPage;

/** An address that is none of these shows an empty page. */
export function AppRoutes() {
  return (
    <Routes>
      <Route element={<AppShell />}>
        <Route path="/" element={<SessionsHomePage />} />
        <Route path="/session/:id" element={<FetchedPart load={loadSessionPage} />} />
        <Route path="/times" element={<FetchedPart load={loadTimesPage} />} />
        <Route path="/calculator" element={<FetchedPart load={loadCalculatorPage} />} />
        <Route path="/coaching" element={<FetchedPart load={loadCoachingPage} />} />
        <Route path="/analysis" element={<FetchedPart load={loadAnalysisPage} />} />
        <Route path="/stopwatch" element={<FetchedPart load={loadTimesPage} />} />
        <Route path="/philosophy" element={<Navigate to="/coaching" replace />} />
        <Route path="/privacy" element={<FetchedPart load={loadPrivacyPage} />} />
        <Route path="/terms" element={<FetchedPart load={loadTermsPage} />} />
        <Route path="/icon-preview" element={<FetchedPart load={loadIconPreviewPage} />} />
      </Route>
    </Routes>
  );
}
