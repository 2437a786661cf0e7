/*
 * Lays out a fixed table of icons as titled groups of cards, each with the icon, its name and the
 * place it is meant for. Everything comes from the constant table, so the page needs no state, no
 * props and no translation. To show another icon, import it and add a row to a group.
 */
import {
  type Icon,
  IconAdjustments,
  IconAlertTriangle,
  IconArrowRight,
  IconBolt,
  IconCalculator,
  IconChartBar,
  IconChevronDown,
  IconClock2,
  IconDownload,
  IconFileCode,
  IconFileSpreadsheet,
  IconFileText,
  IconFileTypePdf,
  IconGripVertical,
  IconHelpCircle,
  IconLayoutDashboard,
  IconListDetails,
  IconMessageCircle,
  IconMoon,
  IconPencil,
  IconReportMoney,
  IconRocket,
  IconSearch,
  IconStar,
  IconStarFilled,
  IconStopwatch,
  IconSun,
  IconTargetArrow,
  IconTrash,
  IconX,
} from '@tabler/icons-react';

/**
 * The position in the tuple decides the meaning: the component comes first, then the name under
 * it, then the place of use in small print. `title` is the key of its section and the label the
 * key of its card. So titles must differ from each other, and labels must differ within a group.
 */
interface IconPreviewGroup {
  title: string;
  entries: [icon: Icon, label: string, usage: string][];
}

/**
 * Groups and entries appear in the order written here. The same icon may stand in several groups,
 * as the stopwatch does under 'Navigation' and 'Prozess & Messung', because keys need to be unique
 * only within one list. The places of use are plain text: nothing ties them to the components they
 * name, so a renamed component has to be changed here by hand.
 */
const ICON_PREVIEW_GROUPS: IconPreviewGroup[] = [
  {
    title: 'Navigation',
    entries: [
      [IconMessageCircle, 'Coaching', 'BottomNav'],
      [IconLayoutDashboard, 'Sessions / Home', 'BottomNav'],
      [IconCalculator, 'Rechner', 'BottomNav'],
      [IconStopwatch, 'Zeiten', 'BottomNav'],
      [IconChartBar, 'Analyse', 'BottomNav'],
    ],
  },
  {
    title: 'Header',
    entries: [
      [IconHelpCircle, 'Hilfe', 'Header'],
      [IconSun, 'Light Mode', 'Header'],
      [IconMoon, 'Dark Mode', 'Header'],
    ],
  },
  {
    title: 'Aktionen',
    entries: [
      [IconPencil, 'Bearbeiten', 'SessionCard, RecordingView'],
      [IconTrash, 'Löschen', 'SessionCard, StepRow'],
      [IconX, 'Schließen', 'Modals, HelpPanel'],
      [IconGripVertical, 'Drag Handle', 'StepRow'],
      [IconDownload, 'Download', 'ExportDialog'],
    ],
  },
  {
    title: 'Prozess & Messung',
    entries: [
      [IconListDetails, 'Prozessschritte', 'Recording'],
      [IconStopwatch, 'Stoppuhr', 'Stopwatch'],
      [IconClock2, 'Taktzeit', 'Zeitmessung'],
      [IconTargetArrow, 'Zielzustand', 'Zielzustand-Rechner'],
    ],
  },
  {
    title: 'Business & Export',
    entries: [
      [IconReportMoney, 'Kosten', 'Calculator'],
      [IconAdjustments, 'Optimierung', 'Optimizer'],
      [IconFileSpreadsheet, 'Excel Export', 'ExportDialog'],
      [IconFileText, 'CSV Export', 'ExportDialog'],
      [IconFileCode, 'JSON Export', 'ExportDialog'],
      [IconFileTypePdf, 'PDF Export', 'ExportDialog'],
    ],
  },
  {
    title: 'Coaching & Hilfe',
    entries: [
      [IconHelpCircle, 'Fragen / FAQ', 'HelpPanel'],
      [IconTargetArrow, 'Ziel / Challenge', 'HelpPanel'],
      [IconBolt, 'Aktion / Try it', 'HelpPanel'],
      [IconSearch, 'Suche', 'Suche'],
    ],
  },
  {
    title: 'Status & Indikatoren',
    entries: [
      [IconStarFilled, 'Stern (gefüllt)', 'SummaryTable – Beste Zeit'],
      [IconStar, 'Stern (leer)', 'FeedbackWidget – Bewertung'],
      [IconBolt, 'Einsparpotenzial', 'SummaryTable'],
      [IconArrowRight, 'Pfeil rechts', 'OnboardingModal – Fluss'],
      [IconChevronDown, 'Aufklappen', 'Accordions'],
      [IconAlertTriangle, 'Warnung / Fehler', 'ErrorBoundary'],
      [IconRocket, 'Launch / Start', 'Onboarding'],
    ],
  },
];

/** Shows the icons that the application uses. No link leads here. */
export function IconPreviewPage() {
  // The tuple's first item is unpacked under a capitalised name, since JSX would take a lower-case
  // one for an HTML tag. The icons are hidden from screen readers because the label below each
  // says the same.
  return (
    <div className="mx-auto max-w-4xl">
      <h1>Tabler Icons – Preview</h1>
      <p className="mt-1 text-soft">Industrial / Engineering Style · 2px Stroke · 100% SVG</p>
      {ICON_PREVIEW_GROUPS.map(({ title, entries }) => (
        <section key={title} className="mt-6">
          <h2 className="mb-2 text-xl font-semibold">{title}</h2>
          <ul className="grid grid-cols-2 gap-3 sm:grid-cols-3 md:grid-cols-4">
            {entries.map(([Glyph, label, usage]) => (
              <li key={label} className="card flex flex-col items-center gap-1 p-4 text-center">
                <Glyph size={32} stroke={1.5} aria-hidden />
                <span className="text-sm font-semibold">{label}</span>
                <span className="text-xs text-soft">{usage}</span>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  );
}
