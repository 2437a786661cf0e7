import { IconChevronDown, IconChevronRight } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';

const BLOCKS = [
  ['calcHelpEmployee', 'calcHelpEmployeeWeekly', 'calcHelpEmployeeMult', 'calcHelpEmployeeSalary'],
  ['calcHelpMachine', 'calcHelpMachineWeekly', 'calcHelpMachineMult', 'calcHelpMachineSalary'],
  ['calcHelpFormula', 'calcHelpFormulaRate', 'calcHelpFormulaCost', 'calcHelpFormulaAnnual'],
] as const;

/** Says what to enter for people and for machines, and how the costs are computed. */
export function CalculationGuide() {
  const { t } = useTranslation('recording');
  const [open, setOpen] = useState(false);
  const Chevron = open ? IconChevronDown : IconChevronRight;
  return (
    <div>
      <button type="button" aria-expanded={open} onClick={() => setOpen(!open)} className="btn btn-plain -ml-2 px-2">
        <Chevron size={18} aria-hidden />
        {t('summaryTable.calcHelp')}
      </button>
      {open && (
        <div className="flex flex-col gap-4 rounded-control bg-raised p-4 text-sm">
          {BLOCKS.map(([heading, ...lines]) => (
            <div key={heading}>
              <h4 className="font-semibold">{t(`summaryTable.${heading}`)}</h4>
              {lines.map((line) => (
                <p
                  key={line}
                  className={`mt-1 break-words text-soft ${heading === 'calcHelpFormula' ? 'font-mono text-xs' : ''}`}
                >
                  {t(`summaryTable.${line}`)}
                </p>
              ))}
            </div>
          ))}
        </div>
      )}
    </div>
  );
}
