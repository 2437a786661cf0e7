/** The line under a form field that says what is wrong with it; nothing while all is well. */
export function FieldError({ message }: { message?: string }) {
  if (!message) return null;
  return (
    <p role="alert" className="mt-1 text-sm text-bad">
      {message}
    </p>
  );
}
