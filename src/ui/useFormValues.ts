import { useState } from 'react';
import { changedFields } from '../lib/records';
import { useKeptPage } from './keptPage';

/**
 * What a form holds while it is filled in, the record that it would store, and which fields of that were changed since it
 * opened. As long as any was it is kept, unless `reset` lets go of it. What was typed and taken back changes nothing.
 */
export function useFormValues<V, R extends object>(initial: () => V, recordFrom: (values: V) => R) {
  const [opened] = useState(initial);
  const [values, setValues] = useState(opened);
  const record = recordFrom(values);
  const changes = changedFields(recordFrom(opened), record);
  const isChanged = Object.keys(changes).length > 0;
  useKeptPage(isChanged);
  return { values, setValues, record, changes, isChanged, reset: () => setValues(opened) };
}
