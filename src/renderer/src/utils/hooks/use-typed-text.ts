import { useState } from 'react'

/**
 * The text of a field whose value takes only complete entries. What is typed stays until `drop`, or until the value
 * changes by other means; then the field shows the value again.
 */
export function useTypedText(value: string) {
  const [typed, setTyped] = useState<{ text: string; value: string } | null>(null)
  const current = typed?.value === value
  if (typed && !current) setTyped(null)
  return {
    text: current ? typed.text : value,
    /** `becomes` is the value that the caller reports for this text. */
    type: (text: string, becomes = value) => setTyped({ text, value: becomes }),
    drop: () => setTyped(null),
  }
}
