/** Placeholder until the page's own work lands. */
export function WorkflowPanel() {
  return null;
}
