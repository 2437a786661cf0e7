/*
 * Shows the code of the language in use on a button that opens a dialog with all supported
 * languages. The language itself lives in i18next and only the open state is held here. A choice
 * goes to `changeLanguage`, and the new language comes back through `useTranslation`, which
 * renders the picker again.
 */
import { IconCheck, IconChevronDown, IconX } from '@tabler/icons-react';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type LanguageOption, SUPPORTED_LANGUAGES } from '../i18n/languages';
import { changeLanguage } from '../i18n/setup';
import { Dialog } from '../ui/Dialog';
import { IconButton } from '../ui/IconButton';

/** The row of the language that is spoken, or of the one it is a variety of; else English. */
function currentLanguage(code: string): LanguageOption {
  const rows = SUPPORTED_LANGUAGES;
  // An exact match goes first, so that a row for a variety wins over the row of its base language.
  // Without a row of its own, 'de-AT' finds 'de', because it starts with it.
  const row = rows.find((language) => language.code === code) ?? rows.find((language) => code.startsWith(language.code));
  // The cast relies on a row 'en' in the list. Without one, an unknown language would give
  // undefined, and reading its code would throw.
  return row ?? (rows.find((language) => language.code === 'en') as LanguageOption);
}

/** Shows the language and opens the list of all of them. Its labels are the same in every language, so that it is found. */
export function LanguagePicker() {
  const { i18n } = useTranslation();
  const [open, setOpen] = useState(false);
  const current = currentLanguage(i18n.language);
  const close = () => setOpen(false);

  // The row in use is marked by the presence of `aria-current`, which the classes look for. It is
  // therefore undefined on other rows: false would be written out as "false" and still match.
  return (
    <>
      <button
        type="button"
        aria-label={`Language: ${current.code}`}
        aria-haspopup="dialog"
        aria-expanded={open}
        onClick={() => setOpen(true)}
        className="btn btn-plain gap-0.5 px-1 font-semibold uppercase sm:px-2"
      >
        {current.code}
        <IconChevronDown size={16} aria-hidden />
      </button>
      {open && (
        <Dialog label="Language" onClose={close} className="sm:max-w-3xl" backdropClassName="z-[9999] backdrop-blur-sm">
          <div className="mb-2 flex items-center justify-between">
            <h2 className="text-xl font-semibold">Language</h2>
            <IconButton icon={IconX} label="Close" onClick={close} />
          </div>
          <div className="grid grid-cols-[repeat(auto-fill,minmax(8.5rem,1fr))] gap-2 sm:grid-cols-3 md:grid-cols-4">
            {SUPPORTED_LANGUAGES.map(({ code, name, nameEn }) => (
              <button
                key={code}
                type="button"
                aria-current={code === current.code || undefined}
                onClick={() => {
                  // Not awaited: the dialog closes at once, and the button shows the old code
                  // until the change is through.
                  void changeLanguage(code);
                  close();
                }}
                className="relative min-h-11 rounded-control border border-line px-3 py-2 text-left hover:bg-raised aria-[current]:border-primary aria-[current]:bg-raised"
              >
                <span className="block text-xs text-soft uppercase">{code}</span>
                <span lang={code} className="block font-bold">
                  {name}
                </span>
                <span lang="en" className="block text-xs text-soft">
                  {nameEn}
                </span>
                {code === current.code && <IconCheck size={18} aria-hidden className="absolute top-2 right-2 text-primary" />}
              </button>
            ))}
          </div>
        </Dialog>
      )}
    </>
  );
}
