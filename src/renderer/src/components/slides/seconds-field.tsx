import { type ChangeEvent, useEffect, useRef, useState } from 'react'
import { Input, type InputProps } from '../../ui/index.ts'
import { useLatest } from '../../utils/hooks/use-latest.ts'

const SECONDS = { min: 1, max: 3600 }

interface SecondsFieldProps extends Omit<InputProps, 'value'> {
  value: number
  onCommit: (seconds: number) => void
}

/** A number on its way (the 1 of 15) is not stored: a loop that is on air would run with it. */
export function SecondsField({ value, onCommit, ...props }: SecondsFieldProps) {
  const [text, setText] = useState<string | null>(null)
  const typed = useRef<string | null>(null)

  const commit = useLatest(() => {
    const seconds = Number(typed.current)
    typed.current = null
    setText(null)
    if (seconds >= SECONDS.min && seconds <= SECONDS.max) onCommit(seconds)
  })
  // A field that goes while it has the focus gets no blur.
  useEffect(() => commit, [commit])

  function onChange({ target, nativeEvent }: ChangeEvent<HTMLInputElement>) {
    typed.current = target.value
    setText(target.value)
    // A step of the arrows is the one change that has no kind of input.
    if (!(nativeEvent instanceof InputEvent && nativeEvent.inputType)) commit()
  }

  return (
    <Input
      type="number"
      inputSize="sm"
      {...SECONDS}
      value={text ?? value}
      onChange={onChange}
      onBlur={commit}
      onKeyDown={({ key }) => key === 'Enter' && commit()}
      className="w-20 tabular-nums"
      {...props}
    />
  )
}
