interface FieldErrorProps {
  message?: string;
  /** For the field that names this line as its description. */
  id?: string;
}

/** The line under a form field that says what is wrong with it; nothing while all is well. */
export function FieldError({ message, id }: FieldErrorProps) {
  if (!message) return null;
  return (
    <p id={id} role="alert" className="mt-1 text-sm text-bad">
      {message}
    </p>
  );
}
