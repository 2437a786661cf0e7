/*
 * Raises or lowers the planned number of cycles by one. Both buttons are locked while a recording
 * runs, and each at its own end of the range that planCycles also enforces.
 */
import { useDomainTranslation } from '../../i18n/domain';
import { CountStepper } from '../../recorder/CountStepper';
import { type AssemblyPanel, MAX_CYCLES, MIN_CYCLES } from './useAssemblyPanel';

export function CycleStepper({ panel: { cycles, planCycles, recording } }: { panel: AssemblyPanel }) {
  const { t } = useDomainTranslation('calculator');
  return (
    <CountStepper
      label={t('calc.stopwatch.cycles')}
      value={cycles}
      onLess={() => planCycles(cycles - 1)}
      onMore={() => planCycles(cycles + 1)}
      lessDisabled={recording || cycles <= MIN_CYCLES}
      moreDisabled={recording || cycles >= MAX_CYCLES}
    />
  );
}
