import { expandMessageTokens, hasMessageTokens } from '#core/message-tokens.ts'
import { tickPhasesMs } from '#core/timer-phases.ts'
import { useStore } from '../../store/state.ts'
import { useNow } from '../timers/use-now.ts'

function TickingMessageText({ text }: { text: string }) {
  const timers = useStore((state) => state.timers)
  return expandMessageTokens(text, timers, useNow(1000, tickPhasesMs(timers)))
}

/** A message as the outputs draw it. Only one with tokens ticks. */
export function LiveMessageText({ text }: { text: string }) {
  return hasMessageTokens(text) ? <TickingMessageText text={text} /> : text
}
