import { IconArrowsExchange, IconX } from '@tabler/icons-react';
import { type FormEvent, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RANGES } from '../db/ranges';
import type { CoachingKpiKey, CustomKpiValue, ReflectionKpis } from '../db/types';
import { IconButton } from '../ui/IconButton';
import { NumberField } from '../ui/NumberField';
import { useFailureToast } from '../ui/useFailureToast';
import { useRestoreOffers } from '../ui/useRestoreOffers';
import { buildCoachingKpiFields } from './reflection';
import {
  type CustomKpiDef,
  cleanCustomKpiDef,
  readCoachingDomain,
  readCustomKpiDefs,
  writeCoachingDomain,
  writeCustomKpiDefs,
} from './settings';

interface CoachingKpiPanelProps {
  kpis: ReflectionKpis;
  onKpisChange: (kpis: ReflectionKpis) => void;
  customKpis: CustomKpiValue[];
  onCustomKpisChange: (customKpis: CustomKpiValue[]) => void;
  /** What is typed of a further definition; undefined where that is nothing. */
  newKpi: CustomKpiDef | undefined;
  onNewKpiChange: (newKpi: CustomKpiDef | undefined) => void;
}

/** Optional figures of a conversation: six given ones and those that the user defines. */
export function CoachingKpiPanel(props: CoachingKpiPanelProps) {
  const { kpis, onKpisChange, customKpis, onCustomKpisChange } = props;
  const { t } = useTranslation('coaching');
  const [domain, setDomain] = useState(readCoachingDomain);
  const [defs, setDefs] = useState(readCustomKpiDefs);
  const reportFailure = useFailureToast();
  const { offer, offers } = useRestoreOffers();
  const latestCustomKpis = useRef(customKpis);
  latestCustomKpis.current = customKpis;

  const switchDomain = () => {
    const next = domain === 'production' ? 'administration' : 'production';
    setDomain(next);
    writeCoachingDomain(next);
  };
  const changeKpi = (key: CoachingKpiKey, value: number | undefined) => {
    const { [key]: _, ...others } = kpis;
    onKpisChange(value === undefined ? others : { ...others, [key]: value });
  };
  const changeCustomKpi = ({ name, unit }: CustomKpiDef, value: number | undefined) => {
    const others = latestCustomKpis.current.filter((kpi) => kpi.name !== name);
    onCustomKpisChange(value === undefined ? others : [...others, { name, value, unit }]);
  };
  /** Changes what is stored, not a copy of it, so that what another window defined meanwhile stays. */
  const changeDefs = (change: (defs: CustomKpiDef[]) => CustomKpiDef[]) => {
    setDefs(change);
    if (!writeCustomKpiDefs(change(readCustomKpiDefs()))) reportFailure();
  };
  const without = (list: CustomKpiDef[], def: CustomKpiDef) => list.filter(({ name }) => name !== def.name);
  const enteredFor = (def: CustomKpiDef) => customKpis.find(({ name }) => name === def.name)?.value;
  const removeDef = (def: CustomKpiDef) => {
    const entered = enteredFor(def);
    changeDefs((list) => without(list, def));
    changeCustomKpi(def, undefined);
    offer(def.name, () => {
      changeDefs((list) => [...without(list, def), def]);
      changeCustomKpi(def, entered);
    });
  };
  const addDef = (def: CustomKpiDef) => {
    const isNew = defs.every(({ name }) => name !== def.name);
    if (isNew) changeDefs((list) => [...without(list, def), def]);
    return isNew;
  };

  return (
    <section className="flex flex-col gap-4 rounded-control border border-line p-3 sm:p-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div className="flex flex-1 basis-24 flex-wrap items-baseline gap-x-3">
          <h3 className="text-sm font-semibold">{t('page.kpiTitle')}</h3>
          <span className="text-xs text-soft">{t('page.kpiOptional')}</span>
        </div>
        <button type="button" onClick={switchDomain} className="btn btn-outline flex-none gap-1 px-2">
          <IconArrowsExchange size={18} aria-hidden />
          {t(domain === 'production' ? 'page.domainProduction' : 'page.domainAdministration')}
        </button>
      </div>
      <div className="pairs items-end gap-3 sm:grid sm:grid-cols-3">
        {buildCoachingKpiFields(t, domain).map(({ key, label, unit }) => (
          <NumberField
            key={key}
            label={label}
            unit={unit}
            range={RANGES[key]}
            placeholder="--"
            value={kpis[key]}
            onChange={(value) => changeKpi(key, value)}
          />
        ))}
      </div>
      {defs.length > 0 && (
        <div>
          <h4 className="mb-2 text-sm font-semibold">{t('page.kpiCustomTitle')}</h4>
          <ul className="grid gap-3 sm:grid-cols-2">
            {defs.map((def) => (
              <li key={def.name} className="flex items-end gap-2">
                <NumberField
                  className="min-w-0 flex-1 break-words"
                  label={def.name}
                  placeholder="--"
                  value={enteredFor(def)}
                  onChange={(value) => changeCustomKpi(def, value)}
                />
                <span className="flex min-h-11 max-w-24 items-center text-sm break-all text-soft">{def.unit}</span>
                <IconButton icon={IconX} label={t('page.kpiRemove')} className="btn-remove" onClick={() => removeDef(def)} />
              </li>
            ))}
          </ul>
        </div>
      )}
      {offers}
      <CustomKpiForm typed={props.newKpi} onType={props.onNewKpiChange} onAdd={addDef} />
    </section>
  );
}

interface CustomKpiFormProps {
  typed: CustomKpiDef | undefined;
  onType: (typed: CustomKpiDef | undefined) => void;
  onAdd: (def: CustomKpiDef) => boolean;
}

/** Defines a key figure. A name that exists already is not taken, and the form stays open. */
function CustomKpiForm({ typed, onType, onAdd }: CustomKpiFormProps) {
  const { t } = useTranslation('coaching');
  const [open, setOpen] = useState(typed !== undefined);
  /** What the form was closed over: no longer part of the coaching, but there when it is opened again. */
  const [closedOver, setClosedOver] = useState<CustomKpiDef>();
  const { name, unit } = typed ?? { name: '', unit: '' };
  const type = (next: CustomKpiDef) => onType(next.name || next.unit ? next : undefined);
  const def = cleanCustomKpiDef({ name, unit });

  const reopen = () => {
    onType(typed ?? closedOver);
    setOpen(true);
  };
  if (!open)
    return (
      <button type="button" onClick={reopen} className="btn btn-plain -ml-3 px-3 self-start text-left text-primary">
        {t('page.kpiAddCustom')}
      </button>
    );

  const close = (over?: CustomKpiDef) => {
    setClosedOver(over);
    onType(undefined);
    setOpen(false);
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (def.name && onAdd(def)) close();
  };
  return (
    <form onSubmit={submit} className="flex flex-wrap items-end gap-2">
      <label className="min-w-40 flex-[2]">
        <span className="label">{t('page.kpiNameLabel')}</span>
        <input
          // biome-ignore lint/a11y/noAutofocus: the button that opened the form has gone
          autoFocus={!typed}
          className="field"
          maxLength={100}
          placeholder={t('page.kpiNamePlaceholder')}
          value={name}
          onChange={(event) => type({ name: event.target.value, unit })}
        />
      </label>
      <label className="min-w-20 flex-1">
        <span className="label">{t('page.kpiUnitLabel')}</span>
        <input
          className="field"
          maxLength={20}
          placeholder={t('page.kpiUnitPlaceholder')}
          value={unit}
          onChange={(event) => type({ name, unit: event.target.value })}
        />
      </label>
      <button type="submit" disabled={!def.name} className="btn btn-outline">
        OK
      </button>
      <IconButton icon={IconX} label={t('modal.closeAriaLabel')} onClick={() => close(typed)} />
    </form>
  );
}
