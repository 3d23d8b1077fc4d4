import {
  DEFAULT_TRANSITION,
  normalizeTransition,
  type Transition,
  type TransitionKind,
} from '#core/show/transition.ts'
import type { MessageKey, Translator } from '../../i18n.tsx'

export const TRANSITION_LABELS = {
  cut: 'live.transitionCut',
  fade: 'live.transitionFade',
  crossfade: 'live.transitionCrossfade',
  push: 'live.transitionPush',
  wipe: 'live.transitionWipe',
  zoom: 'live.transitionZoom',
  blur: 'live.transitionBlur',
} as const satisfies Record<TransitionKind, MessageKey>

/** Keeps the duration and the direction where the new kind has them. A cut has no duration to hand on. */
export const withKind = (current: Transition, kind: TransitionKind): Transition =>
  normalizeTransition({ ...current, kind, ms: current.ms || DEFAULT_TRANSITION.ms })

/** The kind's name, and what follows it. */
export function transitionFacts(t: Translator, { kind, ms }: Transition): string[] {
  const label = t(TRANSITION_LABELS[kind])
  return kind === 'cut' ? [label] : [label, ` · ${ms} ${t('controls.ms')}`]
}
