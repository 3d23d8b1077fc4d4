/*
 * Turns a transition setting into CSS animations for the content that comes in and the content
 * that goes out. The keyframes are built once as a single style text, and the animations refer to
 * them by name, so both halves must spell the names alike. A missing transition, a cut and a
 * duration of zero all end in no animation on either side.
 */
import { DIRECTIONAL_TRANSITIONS, type Transition, TRANSITION_DIRECTIONS } from '#core/show/transition.ts'

export interface TransitionAnimation {
  /** Of its keyframes. */
  name: string
  ms: number
  ease: string
  delayMs: number
}

/**
 * One value for the content coming in and one for the content going out.
 */
export interface TransitionSides<T> {
  enter: T
  exit: T
}

export type OptionalTransition = Transition | null | undefined

export const TRANSITION_EASE = 'cubic-bezier(0.65, 0, 0.35, 1)'

/** Where content is before it comes in and after it has left, by the direction in which it moves. */
const OFF_STAGE = {
  left: { push: ['translateX(100%)', 'translateX(-100%)'], wipe: ['0 0 0 100%', '0 100% 0 0'] },
  right: { push: ['translateX(-100%)', 'translateX(100%)'], wipe: ['0 100% 0 0', '0 0 0 100%'] },
  up: { push: ['translateY(100%)', 'translateY(-100%)'], wipe: ['100% 0 0 0', '0 0 100% 0'] },
  down: { push: ['translateY(-100%)', 'translateY(100%)'], wipe: ['0 0 100% 0', '100% 0 0 0'] },
} as const

/**
 * The stage sets the variable to suit its scale; 16px applies where nothing sets it.
 */
const BLURRED = 'opacity:0;filter:blur(var(--qp-blur,16px))'

/**
 * Both halves share the `shown` state, so content arrives at the look from which it later leaves.
 */
const keyframePair = (kind: string, suffix: string, before: string, shown: string, after: string) => [
  `@keyframes qp-${kind}-in${suffix}{from{${before}}to{${shown}}}`,
  `@keyframes qp-${kind}-out${suffix}{from{${shown}}to{${after}}}`,
]

/**
 * Push and wipe need a pair for each direction, such as qp-push-in-left. The other kinds have one
 * pair with no suffix.
 */
export const TRANSITION_KEYFRAMES = [
  keyframePair('fade', '', 'opacity:0', 'opacity:1', 'opacity:0'),
  keyframePair(
    'zoom',
    '',
    'opacity:0;transform:scale(0.92)',
    'opacity:1;transform:none',
    'opacity:0;transform:scale(1.06)',
  ),
  keyframePair('blur', '', BLURRED, 'opacity:1;filter:none', BLURRED),
  ...TRANSITION_DIRECTIONS.flatMap((direction) => {
    const { push, wipe } = OFF_STAGE[direction]
    return [
      keyframePair('push', `-${direction}`, `transform:${push[0]}`, 'transform:none', `transform:${push[1]}`),
      keyframePair(
        'wipe',
        `-${direction}`,
        `clip-path:inset(${wipe[0]})`,
        'clip-path:inset(0)',
        `clip-path:inset(${wipe[1]})`,
      ),
    ]
  }),
]
  .flat()
  .join('\n')

/**
 * A negative duration counts as 0, so callers need only test for more than 0.
 */
export const transitionMs = (transition: OptionalTransition): number =>
  !transition || transition.kind === 'cut' ? 0 : Math.max(0, transition.ms)

const animation = (name: string, ms: number, ease: string, delayMs = 0) => ({ name, ms, ease, delayMs })

export function transitionAnimations(
  transition: OptionalTransition,
): TransitionSides<TransitionAnimation | null> {
  const ms = transitionMs(transition)
  if (!transition || ms === 0) return { enter: null, exit: null }
  // A direction left out falls back to the default of its kind.
  const { kind, direction = DIRECTIONAL_TRANSITIONS[kind] } = transition
  switch (kind) {
    // One after the other: with 500 ms the old content fades for 250 ms, and the new one waits
    // those 250 ms before it fades in.
    case 'fade': {
      const half = Math.round(ms / 2)
      return {
        enter: animation('qp-fade-in', half, 'ease', half),
        exit: animation('qp-fade-out', half, 'ease'),
      }
    }
    case 'push':
    case 'wipe':
      return {
        enter: animation(`qp-${kind}-in-${direction}`, ms, TRANSITION_EASE),
        exit: animation(`qp-${kind}-out-${direction}`, ms, TRANSITION_EASE),
      }
    case 'zoom':
    case 'blur':
      return {
        enter: animation(`qp-${kind}-in`, ms, 'ease-out'),
        exit: animation(`qp-${kind}-out`, ms, 'ease-in'),
      }
    // A kind without a case of its own crossfades, both sides running for the whole duration.
    default:
      return { enter: animation('qp-fade-in', ms, 'ease'), exit: animation('qp-fade-out', ms, 'ease') }
  }
}

/**
 * The fill mode `both` holds the first keyframe during the delay, or new content would show at
 * full strength before its fade. A delayed fade reads "qp-fade-in 250ms ease 250ms both".
 */
export function animationCss(side: TransitionAnimation | null): string {
  if (!side) return ''
  const { name, ms, ease, delayMs } = side
  return `${name} ${ms}ms ${ease} ${delayMs === 0 ? '' : `${delayMs}ms `}both`
}

export function transitionCss(transition: OptionalTransition): TransitionSides<string> {
  const { enter, exit } = transitionAnimations(transition)
  return { enter: animationCss(enter), exit: animationCss(exit) }
}

export const isWipe = (css: string): boolean => css.startsWith('qp-wipe-')
