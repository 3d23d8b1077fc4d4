import { Field, Textarea, type TextareaProps } from '../../ui/index.ts'

/** The editor's large text area, as tall as its column allows. */
export function LyricsField({ label, hint, ...props }: TextareaProps & { label: string; hint: string }) {
  return (
    <Field label={label} hint={hint} className="flex-1">
      <Textarea spellCheck={false} className="min-h-28 flex-1 resize-none font-mono" {...props} />
    </Field>
  )
}
