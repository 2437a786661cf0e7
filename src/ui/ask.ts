/** The platform's own questions, in one place. Some native shells lack `prompt`; there a small dialog of ours asks. */

export function askConfirm(question: string): boolean {
  return window.confirm(question);
}

export function tell(message: string): void {
  window.alert(message);
}

/** The typed text, or null when the question was cancelled. */
export async function askText(question: string, initial = ''): Promise<string | null> {
  try {
    return window.prompt(question, initial);
  } catch {
    return askInDialog(question, initial);
  }
}

function askInDialog(question: string, initial: string): Promise<string | null> {
  const dialog = document.createElement('dialog');
  dialog.className = 'card m-auto w-[min(24rem,calc(100%-2rem))] p-4 text-ink';
  const form = document.createElement('form');
  form.method = 'dialog';
  form.className = 'flex flex-col gap-4';
  const label = document.createElement('label');
  label.className = 'label';
  label.textContent = question;
  const input = document.createElement('input');
  input.className = 'field mt-1';
  input.value = initial;
  label.append(input);
  const submit = document.createElement('button');
  submit.className = 'btn btn-primary self-end';
  submit.value = 'ok';
  submit.textContent = 'OK';
  form.append(label, submit);
  dialog.append(form);
  document.body.append(dialog);
  dialog.showModal();
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => {
      dialog.remove();
      resolve(dialog.returnValue === 'ok' ? input.value : null);
    });
  });
}
