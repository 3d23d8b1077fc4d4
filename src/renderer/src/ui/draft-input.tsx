import { useState } from 'react'
import { Input, type InputProps } from './input.tsx'

interface DraftInputProps extends Omit<InputProps, 'value' | 'onChange' | 'onBlur' | 'onKeyDown'> {
  value: string
  /** Gets the trimmed text. When it settles the field shows `value` again, whatever became of the text. */
  onCommit: (text: string) => Promise<void>
}

/** A text that is saved when the field is left, not at every letter. Another `value` replaces what was typed. */
export function DraftInput({ value, onCommit, ...props }: DraftInputProps) {
  const [draft, setDraft] = useState<{ text: string; over: string } | null>(null)
  if (draft && draft.over !== value) setDraft(null)

  async function commit() {
    if (!draft) return
    await onCommit(draft.text.trim())
    setDraft((now) => (now === draft ? null : now))
  }

  return (
    <div className="min-w-0 grow">
      <Input
        value={draft?.text ?? value}
        onChange={(event) => setDraft({ text: event.target.value, over: value })}
        onBlur={() => void commit()}
        onKeyDown={({ key, nativeEvent, currentTarget }) =>
          key === 'Enter' && !nativeEvent.isComposing && currentTarget.blur()
        }
        {...props}
      />
    </div>
  )
}
