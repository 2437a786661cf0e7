import type { Investment } from '../db/types';
import { DEMO_CALC_STATE } from './calcState';

/** The name of an investment as it reads in the language of `t`: those of the demo are translated, chosen ones stay. */
export function investmentName({ name, betrag }: Investment, t: (key: string) => string): string {
  const place = DEMO_CALC_STATE.investments.findIndex((demo) => demo.name === name && demo.betrag === betrag);
  return place < 0 ? name : (t('calculator:calc.demoInvestments').split('\n')[place] ?? name);
}
