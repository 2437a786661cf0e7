import { IconLock, IconLockOpen, IconPlus, IconX } from '@tabler/icons-react';
import { useEffect, useId, useState } from 'react';
import { readSteps, useDbQuery } from '../db/live';
import type { KpiKey, Session, Step, TargetKpiRow } from '../db/types';
import { localizeKpiCatalog } from '../figures/kpiCatalog';
import type { KnownKpis } from '../figures/kpis';
import { useDomainTranslation } from '../i18n/domain';
import { labelled } from '../i18n/format';
import { DropdownSelect } from '../ui/DropdownSelect';
import { IconButton } from '../ui/IconButton';
import { NumberField } from '../ui/NumberField';
import { onFirstTap } from '../ui/onFirstTap';
import {
  addRow,
  linkedSessionIds,
  liveValue,
  newNwzz,
  putBackRow,
  type RowsUpdate,
  removeRow,
  setKey,
  setValue,
  toggleLock,
  unusedEntries,
} from './targetKpis';
import type { Calculator } from './useCalculator';

const NO_STEPS: ReadonlyMap<number, Step[]> = new Map();

interface TargetKpiEditorProps {
  kennzahlen: readonly TargetKpiRow[];
  setKennzahlen: (update: RowsUpdate) => void;
  allSessions: readonly Session[];
  zielResult: KnownKpis;
  /** Gets the shortest cycle that a linked session measured, until the row's own value is the same. */
  onNwzzImport: (seconds: number) => void;
  offer: Calculator['offer'];
}

/** The key figures that the target state is to reach. */
export function TargetKpiEditor(props: TargetKpiEditorProps) {
  const { kennzahlen, setKennzahlen, allSessions, zielResult, onNwzzImport, offer } = props;
  const { t } = useDomainTranslation('calculator');
  const { t: tCommon } = useDomainTranslation('common');
  const catalog = localizeKpiCatalog(tCommon);
  const stepsOf = useLinkedSteps(linkedSessionIds(kennzahlen));
  const [chosen, setChosen] = useState('');
  const id = useId();
  const unused = unusedEntries(catalog, kennzahlen);
  const next = unused.find(({ key }) => key === chosen) ?? unused[0];

  const rows = kennzahlen.map((row) => {
    const entry = catalog.find(({ key }) => key === row.key);
    return { row, entry, live: liveValue(row, entry, stepsOf, zielResult) };
  });
  const measuredNwzz = newNwzz(rows);
  useEffect(() => {
    if (measuredNwzz) onNwzzImport(measuredNwzz);
  }, [measuredNwzz, onNwzzImport]);

  return (
    <div className="flex flex-col gap-4 sm:gap-2">
      <span id={id} hidden>
        {t('calc.results.kpi')}
      </span>
      {rows.map(({ row, entry, live }, index) => {
        const label = entry?.label ?? row.key;
        const session = allSessions.find(({ id }) => id === row.linkedSessionId);
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a row keeps its open list while its key figure changes
          <div key={index} className="flex items-center gap-1">
            <div className="min-w-0 flex-1">
              <div className="flex flex-wrap items-center gap-1 sm:flex-nowrap sm:gap-2">
                <DropdownSelect
                  fullWidth
                  textSize={14}
                  labelledBy={id}
                  label={label}
                  value={row.key}
                  disabled={row.locked}
                  options={catalog.map((choice) => ({
                    value: choice.key,
                    label: choice.label,
                    disabled: choice.key !== row.key && !unused.includes(choice),
                  }))}
                  onChange={(key) => setKennzahlen(setKey(index, key as KpiKey))}
                />
                <NumberField
                  label={label}
                  hideLabel
                  className="w-full flex-none sm:w-40"
                  placeholder="0"
                  unit={entry?.unit}
                  value={(live ?? row.value) || undefined}
                  disabled={row.locked}
                  onChange={(value) => setKennzahlen(setValue(index, value ?? 0))}
                />
              </div>
              {row.linkedSessionId !== undefined && (
                <p className="px-3 text-sm break-words text-soft">({session?.prozess || `Session ${row.linkedSessionId}`})</p>
              )}
            </div>
            <IconButton
              icon={row.locked ? IconLock : IconLockOpen}
              label={labelled(t(row.locked ? 'calc.unlock' : 'calc.lock'), label)}
              onClick={() => setKennzahlen(toggleLock(index))}
            />
            <IconButton
              icon={IconX}
              className="btn-remove"
              label={t('calc.removeKennzahl', { label })}
              disabled={row.locked}
              // A double tap would also remove the key figure that moves up.
              onClick={onFirstTap(() => {
                setKennzahlen(removeRow(index));
                if (row.value) offer(label, () => setKennzahlen(putBackRow(index, row)));
              })}
            />
          </div>
        );
      })}
      {next && (
        <div className="mt-2 flex items-center gap-1 print:hidden">
          <DropdownSelect
            fullWidth
            textSize={14}
            labelledBy={id}
            label={next.label}
            value={next.key}
            options={unused.map(({ key, label, unit }) => ({ value: key, label: `${label} (${unit || '–'})` }))}
            onChange={setChosen}
          />
          <IconButton
            icon={IconPlus}
            className="btn-outline"
            label={t('calc.addKennzahl')}
            onClick={() => {
              setKennzahlen(addRow(next.key));
              setChosen('');
            }}
          />
        </div>
      )}
    </div>
  );
}

function useLinkedSteps(sessionIds: readonly number[]): ReadonlyMap<number, Step[]> {
  return useDbQuery(
    async () => new Map(await Promise.all(sessionIds.map(async (id) => [id, await readSteps(id)] as const))),
    [sessionIds.join()],
    NO_STEPS,
  );
}
