import { FoldingSection, type FoldingSectionProps } from '../../recorder/FoldingSection';

/** One of the cards around the assembly steps. Clocks may run in any of them. */
export function Fold({ pinned, children, ...section }: Omit<FoldingSectionProps, 'heading' | 'keepsContent'>) {
  return (
    <FoldingSection {...section} heading="h3" keepsContent pinned={pinned && <div className="px-4 pb-3">{pinned}</div>}>
      <div className="px-4 pb-4">{children}</div>
    </FoldingSection>
  );
}
