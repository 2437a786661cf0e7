import { useTranslation } from 'react-i18next';
import { FLOW_BLOCK_TYPES, type FlowBlockType } from '../db/types';
import { FLOW_BLOCK_COLORS, FLOW_BLOCK_ICONS } from './blockTypes';

interface BlockTypePickerProps {
  selected: FlowBlockType;
  onChange: (type: FlowBlockType) => void;
}

export function BlockTypePicker({ selected, onChange }: BlockTypePickerProps) {
  const { t } = useTranslation('workflow');
  return (
    <div className="fit-columns gap-2 [--least:21%]">
      {FLOW_BLOCK_TYPES.map((type) => {
        const Glyph = FLOW_BLOCK_ICONS[type];
        const label = t(`blockTypes.${type}`);
        return (
          <button
            key={type}
            type="button"
            aria-pressed={type === selected}
            onClick={() => onChange(type)}
            className={`flex min-h-16 flex-col items-center justify-center gap-1 rounded-control border px-1 text-xs ${
              type === selected ? 'border-primary bg-raised ring-1 ring-primary' : 'border-line hover:bg-raised'
            }`}
          >
            <Glyph size={22} color={FLOW_BLOCK_COLORS[type]} aria-hidden />
            {label}
          </button>
        );
      })}
    </div>
  );
}
