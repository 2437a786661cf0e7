/*
 * Draws a connection as a line with an arrowhead at its end and, if there is one, a label above
 * its middle. When shortenLine gives no line, nothing is drawn.
 */
import { shortenLine } from './canvasGeometry';

interface FlowEdgeArrowProps {
  x1: number;
  y1: number;
  x2: number;
  y2: number;
  label?: string;
}

export function FlowEdgeArrow({ x1, y1, x2, y2, label }: FlowEdgeArrowProps) {
  const line = shortenLine({ from: { x: x1, y: y1 }, to: { x: x2, y: y2 } });
  if (!line) return null;
  const { from, to } = line;
  // The head is drawn pointing right with its tip at the origin. As y grows downwards, a line from
  // (0, 0) to (0, 10) gives 90 degrees, which turns it to point down.
  const angle = (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
  return (
    <g className="text-slate-500 dark:text-slate-400">
      <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} stroke="currentColor" strokeWidth={1.5} />
      <path d="M0 0 -8 -3V3Z" fill="currentColor" transform={`translate(${to.x} ${to.y}) rotate(${angle})`} />
      {label && (
        <text x={(from.x + to.x) / 2} y={(from.y + to.y) / 2 - 6} textAnchor="middle" className="fill-soft text-xs">
          {label}
        </text>
      )}
    </g>
  );
}
