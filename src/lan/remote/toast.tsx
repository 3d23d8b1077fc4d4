/*
 * Shows one short message at a time and clears it after a while, errors later than the rest.
 */
import { create } from 'zustand'

const TOAST_MS = 2200
const ERROR_TOAST_MS = 3200

type Tone = 'error' | 'info' | 'live' | 'cue'

const useToast = create<{ text: string; tone: Tone }>(() => ({ text: '', tone: 'info' }))
let timeout: ReturnType<typeof setTimeout> | undefined

export function toast(text: string, tone: Tone = 'error'): void {
  // Otherwise the timer of an earlier toast would wipe the new text too soon.
  clearTimeout(timeout)
  useToast.setState({ text, tone })
  timeout = setTimeout(() => useToast.setState({ text: '' }), tone === 'error' ? ERROR_TOAST_MS : TOAST_MS)
}

export function Toast() {
  const { text, tone } = useToast()
  return (
    <div role="alert" className="toast" data-tone={tone}>
      {text}
    </div>
  )
}
