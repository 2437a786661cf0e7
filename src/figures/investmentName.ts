import { DEMO_CALC_STATE } from './calcState';

/** An investment as it reads in the language of `t`: the names of the demo are translated, chosen ones stay. */
export function investmentName(name: string, t: (key: string) => string): string {
  const place = DEMO_CALC_STATE.investments.findIndex((investment) => investment.name === name);
  return place < 0 ? name : (t('calculator:calc.demoInvestments').split('\n')[place] ?? name);
}
