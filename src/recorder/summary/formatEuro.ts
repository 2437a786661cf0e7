import { fixed } from '../../lib/format';

/** 1234.5 → "1234,50 €", the same in every language. */
export function formatEuro(amount: number): string {
  return `${fixed(amount, 2).replace('.', ',')} €`;
}
