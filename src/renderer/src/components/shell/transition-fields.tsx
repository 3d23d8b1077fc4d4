/*
 * Edits a transition through tiles for its kind, followed by a direction switch and a duration
 * field where the kind has them. The value belongs to the caller: a change goes out through
 * `onChange` as a complete transition, or as null to follow the inherited one. The only state kept
 * here is which tile is playing its sample.
 */
import { useState } from 'react'
import {
  DEFAULT_TRANSITION,
  DIRECTIONAL_TRANSITIONS,
  type Transition,
  TRANSITION_DIRECTIONS,
  TRANSITION_KINDS,
  type TransitionDirection,
  type TransitionKind,
} from '#core/show/transition.ts'
import { TransitionSample } from '#render/transition-sample.tsx'
import { useT } from '../../i18n.tsx'
import { chooseOnArrows, cn, type IconName, Segmented } from '../../ui/index.ts'
import { DurationField } from './duration-field.tsx'
import { TRANSITION_LABELS, withKind } from './transition-choice.ts'

/**
 * 'default' is not a kind of transition; it is the tile that stands for a null value.
 */
type Choice = TransitionKind | 'default'

const DIRECTION_ICONS: Record<TransitionDirection, IconName> = {
  left: 'arrowLeft',
  right: 'arrowRight',
  up: 'arrowUp',
  down: 'arrowDown',
}

interface TransitionFieldsProps {
  /** Null follows `inherited`. */
  value: Transition | null
  onChange: (value: Transition | null) => void
  /** Adds the Default tile. */
  inherited?: Transition | undefined
  ariaLabel: string
}

function KindTiles({ value, onChange, inherited, ariaLabel }: TransitionFieldsProps) {
  const t = useT()
  const [playing, setPlaying] = useState<Choice | null>(null)
  const choices: readonly Choice[] = inherited ? ['default', ...TRANSITION_KINDS] : TRANSITION_KINDS
  // The transition in effect, whether set here or not. With a null value and an inherited fade,
  // `shown` is that fade while `chosen` is 'default'. With neither, both come from
  // `DEFAULT_TRANSITION`.
  const shown = value ?? inherited ?? DEFAULT_TRANSITION
  const chosen = value?.kind ?? (inherited ? 'default' : shown.kind)
  // A new kind is built from the transition in effect, so its settings carry over even when the
  // value was null. Picking wipe while inheriting a fade of 800 ms starts from those 800 ms.
  const outcome = (choice: Choice) => (choice === 'default' ? null : withKind(shown, choice))

  // An arrow key applies its choice at once, with the same outcome as a click on that tile.
  const onKeyDown = chooseOnArrows(choices, chosen, (choice) => onChange(outcome(choice)))

  return (
    // oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the tiles take the focus, not the group
    <div role="radiogroup" aria-label={ariaLabel} className="grid grid-cols-4 gap-1" onKeyDown={onKeyDown}>
      {choices.map((choice) => {
        // Only the chosen tile can be reached with Tab; the arrow keys move on from there, as is
        // usual in a radio group.
        const isChosen = choice === chosen
        // Each tile previews what choosing it would give. The chosen one shows the current
        // transition, and an unchosen Default has a null outcome, so it falls back to the
        // inherited one.
        const sample = isChosen ? shown : (outcome(choice) ?? inherited ?? shown)
        const label = t(choice === 'default' ? 'itemTiming.transitionDefault' : TRANSITION_LABELS[choice])
        const play = () => setPlaying(choice)
        // Clears the state only if this tile is still the one playing. When the focus has started
        // another tile, a pointer leaving this one must not stop that.
        const stop = () => setPlaying((now) => (now === choice ? null : now))
        return (
          <button
            key={choice}
            type="button"
            role="radio"
            aria-checked={isChosen}
            data-choice={choice}
            tabIndex={isChosen ? 0 : -1}
            title={choice === 'default' ? `${label} · ${t(TRANSITION_LABELS[sample.kind])}` : label}
            className={cn(
              'flex min-w-0 flex-col gap-1 rounded-cta p-1 text-2xs font-medium -outline-offset-2 transition',
              isChosen
                ? 'bg-brand-tint text-brand-ink ring ring-brand-ink/28 ring-inset'
                : 'text-ink-3 hover:bg-surface-3 hover:text-ink',
            )}
            onClick={() => onChange(outcome(choice))}
            onPointerEnter={play}
            onPointerLeave={stop}
            onFocus={play}
            onBlur={stop}
          >
            <TransitionSample
              transition={sample}
              playing={playing === choice}
              className="w-full rounded-inner"
            />
            <span className="-mx-1 leading-3.5">{label}</span>
          </button>
        )
      })}
    </div>
  )
}

/** The one editor of a transition: for the default, for an item and for a macro's step. */
export function TransitionFields(props: TransitionFieldsProps) {
  const t = useT()
  const { value, onChange } = props
  // The kind's own starting direction, used while the value names none. It is falsy for a null
  // value or a kind without directions, and the switch is then left out.
  const direction = value && DIRECTIONAL_TRANSITIONS[value.kind]
  return (
    <div className="flex flex-col gap-3">
      <KindTiles {...props} />
      {value && direction && (
        <div className="flex items-center justify-between gap-3">
          <span className="text-caption font-medium text-ink-2">{t('live.transitionDirection')}</span>
          <Segmented
            size="sm"
            ariaLabel={t('live.transitionDirection')}
            value={value.direction ?? direction}
            onChange={(picked) => onChange({ ...value, direction: picked })}
            options={TRANSITION_DIRECTIONS.map((option) => ({
              value: option,
              label: t(`live.direction.${option}`),
              icon: DIRECTION_ICONS[option],
              iconOnly: true,
            }))}
          />
        </div>
      )}
      {value && value.kind !== 'cut' && <DurationField value={value} onChange={onChange} />}
    </div>
  )
}
