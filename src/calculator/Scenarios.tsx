import { useRef, useState } from 'react';
import { NOT_READ, useDbQuery } from '../db/live';
import { restoreRecord } from '../db/restoreRecord';
import type { CalcSnapshot, CalcState } from '../db/types';
import { useDomainTranslation } from '../i18n/domain';
import { formatDateTime, labelled } from '../i18n/format';
import { useKeptPage } from '../ui/keptPage';
import { onFirstTap } from '../ui/onFirstTap';
import { Spinner } from '../ui/Spinner';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { deleteSnapshot, listSnapshots, loadSnapshot, sanitizeScenarioName, saveSnapshot } from './scenarios';

const DOUBLE_PRESS_MS = 1000;

interface ScenariosProps {
  state: CalcState;
  busy: boolean;
  /** Runs one operation at a time and tells whether it succeeded. A failure is reported by the label of its button. */
  run: (operation: () => Promise<void>, label: string) => Promise<boolean>;
  loadDisabled: boolean;
  onLoaded: (state: CalcState) => Promise<void>;
}

/** Named copies of the calculator's state. */
export function Scenarios({ state, busy, run, loadDisabled, onLoaded }: ScenariosProps) {
  const { t } = useDomainTranslation('calculator');
  const [name, setName] = useState('');
  useKeptPage(name !== '');
  const snapshots = useDbQuery<CalcSnapshot[]>(listSnapshots, [], NOT_READ);

  const savedAt = useRef(-Infinity);
  const { offer, offers } = useRestoreOffers();

  const save = async () => {
    // The second press of a double one finds the name gone and would store the same state again under the time.
    if (!name && performance.now() - savedAt.current < DOUBLE_PRESS_MS) return;
    const title = sanitizeScenarioName(name) || t('calc.scenarioDefault', { date: formatDateTime(Date.now()) });
    if (!(await run(() => saveSnapshot(title, state), 'calculator:calc.save'))) return;
    savedAt.current = performance.now();
    setName((typedSince) => (typedSince === name ? '' : typedSince));
  };
  const load = (id: number) =>
    run(async () => {
      const loaded = await loadSnapshot(id);
      if (loaded) await onLoaded(loaded);
    }, 'calculator:calc.load');

  const remove = (snapshot: CalcSnapshot) =>
    run(async () => {
      await deleteSnapshot(snapshot.id);
      offer(snapshot.name, () => restoreRecord('snapshot', snapshot));
    }, 'calculator:calc.delete');

  return (
    <section className="card print:hidden flex flex-col gap-3 p-3">
      {offers}
      <form
        className="flex gap-2"
        onSubmit={(event) => {
          event.preventDefault();
          save();
        }}
      >
        <input
          className="field"
          aria-label={t('calc.snapshotPlaceholder')}
          placeholder={t('calc.snapshotPlaceholder')}
          maxLength={100}
          autoComplete="off"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <button type="submit" className="btn btn-primary" disabled={busy}>
          {busy && <Spinner size="sm" />}
          {t('calc.save')}
        </button>
      </form>
      {snapshots.length === 0 && <p className="px-1 text-soft">{t('calc.noSnapshots')}</p>}
      <ul className="flex max-h-96 flex-col divide-y divide-line overflow-y-auto">
        {snapshots.map((snapshot) => (
          <li key={snapshot.id} className="flex flex-wrap items-center justify-end gap-x-2 py-2">
            <p className="min-w-28 flex-1 px-1">
              <span className="block font-semibold break-words">{snapshot.name}</span>
              <span className="text-sm text-soft tabular-nums">{formatDateTime(snapshot.createdAt)}</span>
            </p>
            <button
              type="button"
              className="btn btn-outline"
              aria-label={labelled(t('calc.load'), snapshot.name)}
              disabled={busy || loadDisabled}
              onClick={() => load(snapshot.id)}
            >
              {t('calc.load')}
            </button>
            <button
              type="button"
              className="btn btn-remove"
              aria-label={labelled(t('calc.delete'), snapshot.name)}
              disabled={busy}
              // A double tap would also delete the scenario that moves up.
              onClick={onFirstTap(() => remove(snapshot))}
            >
              {t('calc.delete')}
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}
