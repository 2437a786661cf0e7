import {
  type Icon,
  IconAdjustments,
  IconBolt,
  IconBuilding,
  IconCalendar,
  IconChartBar,
  IconClipboard,
  IconClock2,
  IconCoinMonero,
  IconDownload,
  IconHelpCircle,
  IconList,
  IconListDetails,
  IconMap2,
  IconMessageCircle,
  IconPencil,
  IconRefresh,
  IconReportMoney,
  IconRocket,
  IconScale,
  IconSearch,
  IconStopwatch,
  IconTargetArrow,
  IconTestPipe,
  IconTrash,
} from '@tabler/icons-react';

/** The icons by the names that help and tutorial call them. */
const HELP_ICONS: ReadonlyMap<string, Icon> = new Map([
  ['clipboard', IconClipboard],
  ['pencil', IconPencil],
  ['list-bullet', IconList],
  ['clock', IconClock2],
  ['calendar', IconCalendar],
  ['chat', IconMessageCircle],
  ['question-mark', IconHelpCircle],
  ['five-questions', IconHelpCircle],
  ['scale', IconScale],
  ['beaker', IconTestPipe],
  ['magnifying-glass', IconSearch],
  ['currency-dollar', IconCoinMonero],
  ['target', IconTargetArrow],
  ['map', IconMap2],
  ['arrow-path', IconRefresh],
  ['rocket', IconRocket],
  ['trash', IconTrash],
  ['inbox-arrow-down', IconDownload],
  ['bolt', IconBolt],
  ['stopwatch', IconStopwatch],
  ['report-money', IconReportMoney],
  ['adjustments', IconAdjustments],
  ['list-details', IconListDetails],
  ['chart-bar', IconChartBar],
  ['building', IconBuilding],
]);

/** Draws nothing for a name that has no icon. */
export function HelpIcon({ name, size = 24 }: { name: string; size?: number }) {
  const Glyph = HELP_ICONS.get(name);
  return Glyph ? <Glyph size={size} stroke={1.5} aria-hidden /> : null;
}
