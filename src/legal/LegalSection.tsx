import type { ReactNode } from 'react';

/** A page of legal text, in a column of reading width. */
export function LegalPage({ title, asOf, children }: { title: string; asOf: string; children: ReactNode }) {
  return (
    <article className="mx-auto flex max-w-2xl flex-col gap-6">
      <header>
        <h1 className="break-words hyphens-auto">{title}</h1>
        <p className="mt-1 text-sm text-soft">{asOf}</p>
      </header>
      {children}
    </article>
  );
}

export function LegalSection({ title, text, children }: { title: string; text: string; children?: ReactNode }) {
  return (
    <section className="flex flex-col gap-2">
      <h2 className="text-lg font-bold break-words hyphens-auto sm:text-xl">{title}</h2>
      <p className="leading-relaxed">{text}</p>
      {children}
    </section>
  );
}
