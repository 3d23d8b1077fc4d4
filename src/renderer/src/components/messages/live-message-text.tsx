import { hasMessageTokens } from '#core/timers/message-tokens.ts'
import { useMessageText } from '#render/clock.ts'
import { useStore } from '../../store/state.ts'

function TickingMessageText({ text }: { text: string }) {
  const timers = useStore((state) => state.timers)
  return useMessageText(text, timers)
}

/** A message as the outputs draw it. Only one with tokens ticks. */
export function LiveMessageText({ text }: { text: string }) {
  return hasMessageTokens(text) ? <TickingMessageText text={text} /> : text
}
